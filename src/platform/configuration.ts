import Constants from "expo-constants";

/** What the build was given: the product and the addresses that differ from the usual ones. */
export const configuration: Record<string, unknown> = Constants.expoConfig?.extra ?? {};
