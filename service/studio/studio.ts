/** The studio's door: all that the rest of the service knows of it. It orders a job and gets a file. */
export { createEasel, type Painter } from "./easel";
export { fileType, type Job, type JobOf } from "./jobs";
