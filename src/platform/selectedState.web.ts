/** In a browser only tabs and options are selected; a button is pressed. */
export const selectedState = (selected: boolean | undefined) => ({ 'aria-pressed': selected });
