import { configuration } from "./configuration";

/**
 * A setting of the build for local running only: the address, with its last slash, of the service
 * that stands in for every host under tarvo.test. A release build has none.
 */
export const gateway =
  typeof configuration.gateway === "string" ? configuration.gateway : undefined;
