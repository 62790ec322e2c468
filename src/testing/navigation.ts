/** Stands in for the navigation below the router: nothing leaves a page in component tests. */
export const useNavigation = () => ({ dispatch: () => undefined });
export const usePreventRemove = () => undefined;
