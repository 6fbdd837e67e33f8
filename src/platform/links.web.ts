import { reach } from "./reach";

export const openLink = async (address: string): Promise<void> => {
  window.open(reach(address), "_blank", "noopener");
};
