export { ShippedPicture } from "../ShippedPicture";
