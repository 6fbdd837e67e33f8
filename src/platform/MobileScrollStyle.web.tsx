/** Scroll bars take no room beside the content, as on a phone. */
export const MobileScrollStyle = () => <style>{"* { scrollbar-width: none }"}</style>;
