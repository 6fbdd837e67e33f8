import { Image } from "react-native";
import type { Size } from "./frame";
import { throughGateway } from "./throughGateway";

/** How large a picture of the network is, in dots. */
export const pictureSize = (address: string): Promise<Size> =>
  Image.getSize(throughGateway(address));
