export { windowAnimation } from "../windowAnimation";
