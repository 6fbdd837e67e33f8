import { sameJson } from "@/core/records";
import { chooseReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";
import type { createPaidTask } from "@/paid/paidTask";
import { type ImageForm, type ImageQuote, readReference } from "./drawingForm";
import type { ImageReceipt, ImageTask } from "./drawingTask";
import type { DrawingView } from "./drawingView";

type Task = ReturnType<typeof createPaidTask<ImageForm, ImageQuote, ImageReceipt, ImageTask>>;

/** The reference picture: choosing one on the phone, its upload, and doing without it again. */
export function createDrawingReference(task: Task, view: DrawingView, teamId: number) {
  const { store, steps } = task;
  let isPicking = false;
  /** Each opening of the dialog is a round of its own. */
  let round = 0;

  function openUpload() {
    round += 1;
    view.setState({ sheet: "upload" });
  }

  function closeUpload() {
    round += 1;
    view.setState({ sheet: "composer" });
  }

  /** Lets the user choose a picture, or goes on with the upload of one. */
  async function openReference() {
    if (task.isLocked() || isPicking) return;
    const { form } = store.getState();
    if (form.pendingReferenceUpload) return openUpload();
    isPicking = true;
    try {
      const [picked] = (await chooseReferenceImage("library")).assets ?? [];
      if (!picked || !task.isOpen() || !isSameWish(form, store.getState().form)) return;
      task.cancelQuote();
      view.setState({ picked });
      openUpload();
    } catch (error) {
      if (task.isOpen()) steps.setError(error, "暂时无法读取图片");
    } finally {
      isPicking = false;
    }
  }

  /** What the uploader tells the form, for as long as the dialog stays open this time. */
  function uploader() {
    const own = round;
    const isWanted = () => own === round;
    return {
      rememberUpload: (id: string) => task.adopt({ pendingReferenceUpload: id }, isWanted),
      async selected(file: CloudFile) {
        const reference = readReference(file, teamId);
        await task.adopt({ reference, pendingReferenceUpload: undefined }, isWanted);
        view.setState({ picked: undefined });
        closeUpload();
      },
    };
  }

  function dropReference() {
    const isPending = store.getState().form.pendingReferenceUpload !== undefined;
    const change = isPending ? { pendingReferenceUpload: undefined } : { reference: undefined };
    if (task.edit(change)) view.setState({ picked: undefined });
  }

  return { openReference, openUpload, closeUpload, uploader, dropReference };
}

/** The model may have been filled in meanwhile. */
const isSameWish = ({ modelId: _, ...one }: ImageForm, { modelId: _other, ...other }: ImageForm) =>
  sameJson(one, other);
