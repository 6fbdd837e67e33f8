/*
 * Opens and shares pages by the browser's own means, once their addresses have gone through
 * `throughGateway`.
 */
import { throughGateway } from "./throughGateway";

export const openLink = async (address: string): Promise<void> => {
  window.open(throughGateway(address), "_blank", "noopener");
};

/**
 * A relative result is completed from the current page, as others need a whole address.
 */
export const publicAddress = (address: string) =>
  new URL(throughGateway(address), window.location.href).href;

export async function sendLink(text: string, address: string): Promise<boolean> {
  try {
    await navigator.share({ text, url: publicAddress(address) });
    return true;
  } catch (error) {
    // Closing the share dialog rejects with AbortError, which counts as a change of mind; other
    // failures reach the caller.
    if (error instanceof DOMException && error.name === "AbortError") return false;
    throw error;
  }
}
