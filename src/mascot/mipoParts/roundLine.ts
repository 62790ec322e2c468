/** The ends and corners of the lines that the figure and its props are drawn with. */
export const roundLine = { strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
