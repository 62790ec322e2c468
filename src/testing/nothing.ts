/** Stands in for a device library that the light DOM can't load. */
export default {};
