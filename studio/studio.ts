/** The studio's door: all that others know of it. They order a job and get a file. */
export { createEasel, type Painter } from "./easel";
export { fileType, type Job, type JobOf } from "./jobs";
export { Impossible } from "./refusal";
