import { createStore } from "zustand/vanilla";
import { demand, sameJson } from "@/core/records";
import { randomUuid } from "@/platform/random";
import {
  type AnalysisScriptChange,
  type AnalysisScriptDocument,
  analysisScriptChange,
} from "./analysisRecords";
import type { AnalysisTaskScope } from "./analysisTask";
import { readAnalysisScriptPending, readAnalysisScriptResponse } from "./scriptRecords";
import { createTaskOperation } from "./taskOperation";

/** The title, or the words of one scene. */
export type ScriptText = Omit<AnalysisScriptChange, "expectedEditVersion">;

interface ScriptState {
  document?: AnalysisScriptDocument;
  /** What the user writes. It stays when the form is only put away. */
  form?: ScriptText;
  isFormOpen: boolean;
  /** Was written, but not saved before the script was read anew. */
  unsaved?: ScriptText;
}

interface ScriptPlace {
  accountId: string;
  scope: AnalysisTaskScope;
  /** Gets each script that the desktop client has sent, and the task as it is by then. */
  onUpdated(document: AnalysisScriptDocument, task: unknown): unknown;
}

const isSamePart = (one?: ScriptText, other?: ScriptText) =>
  one?.scene?.index === other?.scene?.index;

/** One part of the script as it stands. */
function textIn({ analysis }: AnalysisScriptDocument, index?: number): ScriptText {
  const found = analysis.scenes.find((scene) => scene.index === index);
  if (!found) return { title: analysis.title };
  const { name, speech, visual } = found;
  return { scene: { index: found.index, name, speech, visual } };
}

/**
 * Corrects the script of an analysis where it lies, on the desktop. A change names the version that it was
 * made on, so one that comes too late overwrites nothing.
 */
export function createScriptFlow({ accountId, scope, onUpdated }: ScriptPlace) {
  const { teamId, taskId } = scope;
  const store = createStore<ScriptState>(() => ({ isFormOpen: false }));
  const { getState, setState } = store;

  const operation = createTaskOperation({
    accountId,
    teamId,
    taskId,
    stored: "analysis-script",
    path: "analysis-script",
    noun: "脚本操作",
    fallback: "原脚本操作结果待核对",
    readRequest: (value) => readAnalysisScriptPending(value, scope),
    readAnswer: (value, request) => readAnalysisScriptResponse(value, scope, request),
    wishOf: ({ requestId, mode, change }) => ({ requestId, mode, change }),
    isOver: ({ status }) => status === "ready" || status === "applied",
    pause: ({ status }) => (status === "pending" ? 1700 : undefined),
    async onAnswer({ status, document, task }, { change }) {
      if (status === "applied" && isSamePart(change, getState().unsaved))
        setState({ unsaved: undefined });
      if (!document) return;
      setState({ document });
      await onUpdated(document, task);
    },
  });
  const request = () => ({ teamId, taskId, requestId: randomUuid() });

  async function readLatest() {
    const { pending } = operation.store.getState();
    const { form, unsaved } = getState();
    setState({ form: undefined, isFormOpen: false, unsaved: pending?.change ?? form ?? unsaved });
    await operation.begin({ ...request(), mode: "read" });
  }

  /** What was wrong with the form goes with it. */
  function closeForm(form?: ScriptText) {
    operation.steps.clearError();
    setState({ form, isFormOpen: false });
  }

  async function save() {
    const { document, form } = getState();
    demand(document && form && !operation.store.getState().pending, "请先核对当前脚本");
    const expectedEditVersion = document.editVersion;
    const change = analysisScriptChange({ expectedEditVersion, ...form });
    setState({ isFormOpen: false });
    try {
      await operation.begin({ ...request(), mode: "save", change });
    } finally {
      // What was refused for good, or never stored, can be corrected.
      const { pending, outcome } = operation.store.getState();
      setState(pending || outcome ? { form: undefined } : { isFormOpen: true });
    }
  }

  return {
    store,
    operation: operation.store,
    steps: operation.steps,
    open() {
      operation.follow();
      return operation.open(readLatest);
    },
    close: operation.close,
    query: operation.query,
    sendAgain: operation.sendAgain,
    readLatest: () => operation.steps.run(readLatest),
    /** Opens the form for a scene, or for the title. */
    edit(index?: number) {
      const { document, form, unsaved } = getState();
      if (!document) return;
      operation.steps.clearError();
      const text = textIn(document, index);
      const isKept = form && isSamePart(form, text);
      // What was written in another form stays in sight.
      setState({
        form: isKept ? form : text,
        unsaved: isKept ? unsaved : (form ?? unsaved),
        isFormOpen: true,
      });
    },
    write: (text: ScriptText) => setState({ form: text }),
    /** Puts the form away. What was changed in it is there when it is opened again. */
    putAway() {
      const { document, form } = getState();
      const isKept = document && form && !sameJson(form, textIn(document, form.scene?.index));
      closeForm(isKept ? form : undefined);
    },
    cancel: () => closeForm(),
    save: () => operation.steps.run(save),
  };
}
export type ScriptFlow = ReturnType<typeof createScriptFlow>;
