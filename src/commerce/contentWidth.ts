import { usePageWidth } from "@/ui/pageWidth";

/** On both sides of what pages and sheets hold. */
export const margin = 14;

/** How much room there is between them. */
export const useContentWidth = () => usePageWidth() - 2 * margin;
