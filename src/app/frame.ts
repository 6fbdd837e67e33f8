/** How the app frames a page. What is left out: it is dark, and the app scrolls it with margins. */
export interface Frame {
  /** Of the header that the app draws. */
  title?: string;
  backLabel?: string;
  /** A "list" scrolls by itself, below the app's header. A "whole" page has its own header too. */
  page?: "list" | "whole";
  /** "white" is under the features that follow the desktop client. */
  ground?: "light" | "white";
}
