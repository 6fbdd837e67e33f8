/*
 * Builds the flow behind the pages for likenesses: one store for form and creation, steps that run
 * the user's actions and hold their errors, and the relay to the user's computer. Projects and
 * avatars are asked from that computer through the catalogue, whose answers come back later
 * through take; creations go to the service through createCreations, which shares this store. A
 * visit begins by restoring a stored receipt, and while that receipt is pending it takes
 * precedence over the form. open and close belong together, since open starts the asking that
 * close ends.
 */
import { createStore } from "zustand/vanilla";
import { readTogether } from "@/core/flow/readTogether";
import { createSteps, isUserBusy } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { randomUuid } from "@/platform/random";
import type { ProjectName } from "@/projects/reloadProjectNames";
import { createDesktopCatalogue, renameIn } from "../relay/desktopCatalogue";
import { createRelayClient } from "../relay/relayClient";
import { isOpenQuestion } from "../relay/relayedRequest";
import type { RelayedRequest, RelayPlace } from "../relay/relayRecords";
import { createVisit } from "../relay/visit";
import { type CreationState, createCreations } from "./creations";
import {
  canResume,
  longestName,
  type ReferenceCatalogue,
  type ReferenceReceipt,
  type ReferenceSource,
  type ReferenceTarget,
  type ReferenceTask,
  referenceCatalogue,
  referenceReceipt,
  referenceSource,
  referenceTerminal,
} from "./referenceRecords";

/** The pages that open over the form. */
export type SheetName =
  "project" | "source" | "computer" | "guide" | "catalogue" | "preview" | "history";

interface ReferenceState extends CreationState {
  catalogue?: ReferenceCatalogue;
  source?: ReferenceSource;
  name: string;
  /** The user may use the likeness. */
  consent: boolean;
  sheet?: SheetName;
  preview?: SignedMedia;
}

/**
 * setState merges, so source has to be named as undefined to be cleared. projectId is left out on
 * purpose of the merge: starting anew keeps the chosen project.
 */
const emptyForm = { source: undefined, name: "", consent: false };

/** Has the desktop client keep likenesses of people, from pictures and films of the team. */
export function createReferenceFlow(place: RelayPlace) {
  const { accountId, teamId } = place;
  const store = createStore<ReferenceState>(() => ({
    ...emptyForm,
    projectId: "",
    isReady: false,
  }));
  const { getState, setState } = store;
  const steps = createSteps("原形象结果待确认");
  const relay = createRelayClient(
    place,
    "avatar_reference",
    {
      team: "电脑连接不属于当前团队",
      connection: "电脑授权不属于本人",
      status: "项目目录回执不一致",
    },
    true,
  );
  const catalogue = createDesktopCatalogue({
    relay,
    take,
    overdue: "原目录读取已到期，请保持电脑在线后重新读取",
  });
  const creations = createCreations(relay, store);
  const { history } = creations;
  // Does nothing until open replaces it, so close can be called before open.
  let stopAsking = () => {};

  /** Another project is another use of the likeness, so its user is asked again. */
  function take({ projectId }: RelayedRequest, value: unknown) {
    const known = referenceCatalogue(value, projectId);
    // A question without a project asks for the list alone, so the choice, the consent and the
    // open sheet stay as they are.
    if (!projectId) return setState({ catalogue: known });
    // Consent given for project A is dropped when the answer is for B, but kept when A is merely
    // read again. With a stored receipt it is kept too. The sheet closes only if it is still the
    // project page; one the user has opened since stays.
    const { projectId: last, consent, pending, sheet } = getState();
    setState({
      catalogue: known,
      projectId,
      consent: consent && (projectId === last || pending !== undefined),
      sheet: sheet === "project" ? undefined : sheet,
    });
  }

  const isAsked = () => isOpenQuestion(catalogue.store.getState());

  const tell = (...wish: Parameters<typeof creations.tell>) =>
    steps.run(() => creations.tell(...wish));

  function newReceipt(): ReferenceReceipt {
    const { isReady, projectId, source, name, consent, catalogue } = getState();
    const isComplete = isReady && projectId && source && name.trim() && consent;
    demand(isComplete, "请选择项目/素材、填写名称并勾选使用授权");
    // The name goes into the receipt so that projectLabel can still show it after a restart,
    // before a catalogue was read. It may be undefined if the catalogue doesn't list the project.
    const project = catalogue?.projects.find(({ id }) => id === projectId);
    const receipt = {
      requestId: randomUuid(),
      teamId,
      projectId,
      fileId: source.id,
      name: name.trim(),
      consent,
      source,
      projectName: project?.name,
    };
    return referenceReceipt(receipt, teamId);
  }

  async function restore() {
    // Has to end before pending is read, as it is what brings the stored receipt into the state.
    // The project chosen earlier is known only from that receipt.
    const notice = await creations.restore();
    const { pending } = getState();
    if (pending) setState({ projectId: pending.projectId });
    const reads = [relay.connect(), pending && creations.ask()];
    await readTogether(reads, "原连接或任务待核对", notice);
  }

  async function startAnew() {
    // Throws unless the stored creation has ended, and then the form below isn't emptied.
    await creations.finish();
    setState(emptyForm);
  }

  const visit = createVisit({
    steps,
    begin: restore,
    next: catalogue.next,
    watched: [catalogue.store],
    pause: 1000,
  });

  /** After a read that failed the user has to ask. */
  const pauseFor = (task?: ReferenceTask) =>
    task && !referenceTerminal(task) && !canResume(task) && !steps.state.getState().failed
      ? 1500
      : undefined;

  return {
    store,
    steps,
    relay,
    catalogue: catalogue.store,
    history: history.store,
    open() {
      // Follows the stored creation from before the visit restores it. pauseFor gives 1500 ms for
      // a task still under way, and undefined for one that has ended, can be resumed or whose last
      // step failed.
      stopAsking = creations.follow(steps, pauseFor);
      return visit.open();
    },
    close() {
      stopAsking();
      visit.close();
    },
    openSheet: (sheet: SheetName) => setState({ sheet }),
    /** A computer that isn't there is asked only when the user wants it. */
    openProjects() {
      setState({ sheet: "project" });
      // Comparing with false lets an unknown connection count as there: undefined still leads to a
      // question, and only a computer reported as off is left alone.
      const isThere = relay.store.getState().connection?.connected !== false;
      if (isThere && !getState().catalogue && !isAsked()) void steps.run(() => catalogue.read());
    },
    openCatalogue() {
      setState({ sheet: "catalogue" });
      // Unlike openProjects, this reads again even if a catalogue is known; only an open question
      // holds it back.
      if (!isAsked()) void steps.run(() => catalogue.read(getState().projectId));
    },
    closeSheet: () => setState({ sheet: undefined }),
    /** It is chosen once the computer has told what is in it. */
    chooseProject: ({ id }: ProjectName) => steps.run(() => catalogue.read(id)),
    readProjects: () => steps.run(() => catalogue.read()),
    readAvatars: () => steps.run(() => catalogue.read(getState().projectId)),
    checkCatalogue: () => steps.run(catalogue.query),
    resendCatalogue: () => steps.run(catalogue.resend),
    rename: renameIn(store),
    /** A file that can't be used is refused where it was chosen. */
    chooseSource(file: CloudFile) {
      // The file is checked before setState runs, so if referenceSource throws, the former source,
      // consent and sheet remain. New material is another likeness, which is why consent starts
      // over.
      setState({ source: referenceSource(file, teamId), consent: false, sheet: undefined });
      steps.clearError();
    },
    preview: () =>
      steps.run(async () => {
        const { source } = getState();
        if (!source) return;
        // The sheet opens in the same update as the signed media, so the page doesn't show before
        // there is something to see.
        setState({ preview: await cloudPreview(teamId, source.id, accountId), sheet: "preview" });
      }),
    // Spreading the string splits it by code points, so the cut can't leave half of an emoji at
    // the end.
    write: (name: string) => setState({ name: [...name].slice(0, longestName).join("") }),
    setConsent: (consent: boolean) => setState({ consent }),
    // newReceipt is handed over as a function and called only if nothing is stored. A receipt that
    // goes out again is therefore not held up by an empty form.
    submit: () => steps.run(() => creations.submit(newReceipt)),
    read: (target: ReferenceTarget) => tell(target),
    resume: (target: ReferenceTarget) => tell(target, "retry"),
    stop: (target: ReferenceTarget) => tell(target, "cancel"),
    startAnew: () => steps.run(startAnew),
    openHistory() {
      // Drops the rows at once, since they may belong to a project chosen before. readHistory
      // leaves them in place while it reads.
      history.clear();
      setState({ sheet: "history" });
      return steps.run(() => history.load());
    },
    readHistory: () => steps.run(() => history.load()),
    readMore: () => steps.run(history.more),
    look: (opened?: ReferenceTask) => setState({ opened }),
    connect: () => steps.run(relay.connect),
    pair: (ticket: string) =>
      steps.run(async () => {
        // Pairing comes first: if it fails, the known catalogue and its open question stay. After
        // it both are dropped, as they came from the connection before.
        await relay.pair(ticket);
        await catalogue.forget();
        setState({ catalogue: undefined, sheet: undefined });
      }),
  };
}
export type ReferenceFlow = ReturnType<typeof createReferenceFlow>;

/** Nothing else is chosen while a creation is stored. */
export const isLocked = (
  steps: Parameters<typeof isUserBusy>[0],
  { isReady, pending }: Pick<ReferenceState, "isReady" | "pending">,
) => isUserBusy(steps) || !isReady || pending !== undefined;

/** What the chosen project is called, as far as anyone has told. */
export function projectLabel({ catalogue, projectId, pending }: ReferenceState): string {
  // Asks the catalogue first, then the receipt. With an id but no name from either, as after a
  // restart with a receipt that has no projectName, general words stand in; with no id the user is
  // asked to choose.
  const project = catalogue?.projects.find(({ id }) => id === projectId);
  return project?.name ?? pending?.projectName ?? (projectId ? "原任务所属项目" : "请选择项目");
}
