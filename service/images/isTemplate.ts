import { orlimTemplateData } from "@/catalog/templates/orlimTemplateData";

/** Whether the catalog has this template for a tool. */
export const isTemplate = (insId: number, { id, title }: { id: number; title: string }) =>
  orlimTemplateData.rows.some((row) => row.insId === insId && row.id === id && row.title === title);
