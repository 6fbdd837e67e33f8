import * as v from "valibot";
import type { Operations } from "../../operations";

/** Phones of the commerce edition name these in the body, at paths that belong to films. */
const places = new Map(
  Object.entries({
    "quote lumo-models": "mobile/lumo/models",
    "quote creation-script-models": "mobile/lumo-copy/rules",
    "quote creation-script-quote": "mobile/lumo-copy/quote",
    "submit creation-script-submit": "mobile/lumo-copy/submit",
    "submit creation-script-query": "mobile/lumo-copy/query",
    "submit lumo-import-link": "mobile/lumo/link",
  }),
);

const named = v.object({ operation: v.string() });

/** Leads them to where they are answered. It has to know of a request before anything else does. */
export function leadNamedOperations({ routes }: Operations) {
  for (const action of ["quote", "submit"])
    routes.post(`/mobile/video/${action}`, async ({ req }, next) => {
      const body = await req.json().catch(() => undefined);
      const place = v.is(named, body) && places.get(`${action} ${body.operation}`);
      if (!place) return next();
      const address = new URL(`/${place}`, req.url);
      const { headers } = req.raw;
      return routes.request(address, { method: "POST", headers, body: JSON.stringify(body) });
    });
}
