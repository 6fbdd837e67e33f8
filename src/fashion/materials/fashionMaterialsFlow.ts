import { createPagedList } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import type { MaterialKind } from "../catalog/fashionTool";
import {
  type FashionMaterial,
  fetchFashionMaterials,
  registerFashionMaterial,
} from "./fashionMaterials";

interface Team {
  accountId: string;
  teamId: number;
}

const newestFirst = (one: FashionMaterial, other: FashionMaterial) =>
  other.createdAt - one.createdAt || other.fileId - one.fileId;

/** The pictures of one kind. They are read beside the try-on, which never waits for them. */
function createShelf(shelf: Team & { kind: MaterialKind }) {
  const steps = createSteps("原素材目录暂不可用");
  const list = createPagedList<FashionMaterial>({
    idOf: ({ fileId }) => fileId,
    read: (page) => fetchFashionMaterials(shelf, page),
  });
  let reading: Promise<unknown> = Promise.resolve();

  /** Whoever asks while a page is on its way waits for that one. */
  function read(step: () => Promise<unknown>) {
    if (!steps.state.getState().busy) reading = steps.run(step, true);
    return reading;
  }

  return {
    store: list.store,
    steps,
    load: () => read(() => list.load()),
    more: () => read(list.more),
    async register(fileId: number) {
      const item = await registerFashionMaterial(shelf, fileId);
      // A page that was asked for before may not know it yet.
      await reading;
      const { rows } = list.store.getState();
      const others = rows.filter((row) => row.fileId !== fileId);
      list.store.setState({ rows: [item, ...others].sort(newestFirst) });
      return item;
    },
  };
}

export const createFashionMaterials = (team: Team) => ({
  model: createShelf({ ...team, kind: "model" }),
  cloth: createShelf({ ...team, kind: "cloth" }),
});

export type FashionMaterials = ReturnType<typeof createFashionMaterials>;
