/** What tells a screen reader whether a button's choice is the current one. */
export const selectedState = (selected: boolean | undefined) => ({ 'aria-selected': selected });
