/** Tests set a build's fields here before the app reads them. */
export const configuration: Record<string, unknown> = {};
