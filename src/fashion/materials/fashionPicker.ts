import { createStore } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { chooseReferenceImage, type ReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";
import { modelSlot, type PhotoSlot } from "../catalog/fashionTool";
import type { FashionMaterials } from "./fashionMaterialsFlow";

/** Pictures of the phone on their way into the team's library, one after the other. */
export interface FashionPicker {
  slot: PhotoSlot;
  source: "camera" | "library";
  assets: ReferenceImage[];
  /** The one that is on its way. */
  index: number;
  /** The user says first which of them are wanted. */
  isConfirming: boolean;
}

interface PickingTask {
  steps: Steps;
  isOpen(): boolean;
  isLocked(): boolean;
}

type SelectFile = (slot: PhotoSlot, file: CloudFile, isWanted: () => boolean) => Promise<unknown>;

/** Brings garments and models from the phone. Several models at a time only join the team's own. */
export function createFashionPicker(
  task: PickingTask,
  materials: FashionMaterials,
  selectFile: SelectFile,
) {
  const store = createStore<{ picker?: FashionPicker }>(() => ({}));
  const show = (picker?: FashionPicker) => store.setState({ picker });
  let isPicking = false;

  const isCurrent = (picker: FashionPicker) => task.isOpen() && store.getState().picker === picker;

  async function pick(slot: PhotoSlot, source: FashionPicker["source"]) {
    if (isPicking || task.isLocked()) return;
    isPicking = true;
    task.steps.clearError();
    try {
      const isModel = slot === modelSlot;
      demand(!isModel || source === "library", "请使用原模特相册入口");
      const { assets } = await chooseReferenceImage(source, isModel ? 3 : 1);
      if (assets && task.isOpen()) show({ slot, source, assets, index: 0, isConfirming: isModel });
    } catch (error) {
      task.steps.setError(error, "暂时无法读取图片");
    } finally {
      isPicking = false;
    }
  }

  return {
    store,
    pick,
    close: () => show(),
    /** Only these are brought, in this order. */
    confirm(picker: FashionPicker, assets: ReferenceImage[]) {
      if (isCurrent(picker)) show({ ...picker, assets, isConfirming: false });
    },
    /** Takes a picture that has arrived in the library. What fails is said by its upload. */
    async take(picker: FashionPicker, file: CloudFile) {
      const { slot, assets } = picker;
      demand(isCurrent(picker), "原图片选择已关闭，上传回执已保留");
      await materials[slot === modelSlot ? "model" : "cloth"].register(file.id);
      demand(isCurrent(picker), "原页面已变化，已登记图片保留在素材库中");
      if (assets.length === 1) await selectFile(slot, file, () => isCurrent(picker));
    },
    /** Goes on with the next picture. */
    advance(picker: FashionPicker) {
      const { index, assets } = picker;
      if (isCurrent(picker))
        show(index + 1 < assets.length ? { ...picker, index: index + 1 } : undefined);
    },
  };
}
