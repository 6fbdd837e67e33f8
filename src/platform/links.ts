import { Linking, Share } from "react-native";
import { throughGateway } from "./throughGateway";

/** Opens a web page outside the app. */
export const openLink = async (address: string): Promise<void> => {
  await Linking.openURL(throughGateway(address));
};

/** The address under which others open a page of ours. */
export const publicAddress = throughGateway;

/** Offers a page to the apps that can send it; false when the user changes their mind. */
export async function sendLink(words: string, address: string): Promise<boolean> {
  const url = publicAddress(address);
  const { action } = await Share.share({ message: `${words}\n${url}`, url });
  return action !== Share.dismissedAction;
}
