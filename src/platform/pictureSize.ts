import { Image } from "react-native";
import type { Size } from "./pictureEditor";
import { reach } from "./reach";

/** How large a picture of the network is, in dots. */
export const pictureSize = (address: string): Promise<Size> => Image.getSize(reach(address));
