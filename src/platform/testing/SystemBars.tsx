export { SystemBars } from "../SystemBars.web";
