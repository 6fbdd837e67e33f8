import { reach } from "./reach";

export const openLink = async (address: string): Promise<void> => {
  window.open(reach(address), "_blank", "noopener");
};

export const publicAddress = (address: string) =>
  new URL(reach(address), window.location.href).href;

export async function sendLink(text: string, address: string): Promise<boolean> {
  try {
    await navigator.share({ text, url: publicAddress(address) });
    return true;
  } catch (error) {
    if (error instanceof DOMException && error.name === "AbortError") return false;
    throw error;
  }
}
