import { Linking } from "react-native";
import { reach } from "./reach";

/** Opens a web page outside the app. */
export const openLink = async (address: string): Promise<void> => {
  await Linking.openURL(reach(address));
};
