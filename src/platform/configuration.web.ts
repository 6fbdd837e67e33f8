export { configuration } from "./configuration.native";
