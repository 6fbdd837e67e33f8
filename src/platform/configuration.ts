/**
 * What the build was given: the product and the addresses that differ from the usual ones. The service reads
 * the catalogs too and is no build, so there is nothing for it here.
 */
export const configuration: Record<string, unknown> = {};
