type Animation = "slide" | "fade";

/** How a window comes, and how it leaves. */
export const windowAnimation = (animation: Animation, _isComing: boolean): Animation | "none" =>
  animation;
