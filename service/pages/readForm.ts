import type { Context } from "hono";

/** What a browser sends with a form. One that can't be read has no fields. */
export const readForm = ({ req }: Context): Promise<Record<string, unknown>> =>
  req.parseBody().catch(() => ({}));
