/** On a phone scroll views look right by themselves. */
export const MobileScrollStyle = () => null;
