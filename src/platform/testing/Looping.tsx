export { Looping } from "../Looping";
