/*
 * Takes the build's settings from the `extra` field of the Expo configuration, or an empty record
 * without one.
 */
import Constants from "expo-constants";

export const configuration: Record<string, unknown> = Constants.expoConfig?.extra ?? {};
