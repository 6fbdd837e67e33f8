/*
 * Plays a user who wants one new sound, by recording it or by taking it from a film. Each way is
 * wrapped as a page with a single `tap`, which looks at the flow's state and does the next fitting
 * thing. The seeker opens such pages again and again, on whatever device it is given, until a
 * sound is taken or its patience is spent. Then it compares what was taken with what the library
 * holds.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller } from "@service/testing/signIn";
import type { CloudFile } from "@/library/cloudRecords";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { DirectInputs } from "@/library/upload/directUploadSource";
import { quickPainter } from "@/paid/testing/quickPainter";
import { idle } from "@/paid/testing/testPaidOnce";
import type { Device } from "@/platform/testing/device";
import { hum } from "../../clones/testing/hum";
import type { SelectSound, SoundPlace } from "../soundPlace";

/**
 * One service for all who import this module; each seeker opens a session of its own.
 */
export const service = createService({ now: Date.now, painter: quickPainter });

/**
 * Moves Jest's fake clock, so fake timers have to be on.
 */
const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

/** The ways of a page to a new sound. */
interface Way {
  /** Does the next thing that is offered. */
  tap(onSelect: SelectSound): Promise<unknown>;
  error(): string;
  close(): void;
}

/** What the uploader on the page does; gives what went wrong. */
async function upload(inputs: DirectInputs): Promise<string> {
  const { createDirectUpload } = await import("@/library/upload/directUploadFlow");
  const uploader = createDirectUpload(inputs);
  await uploader.open();
  uploader.close();
  // The upload's own error comes first, then that of the steps around it; an empty text means that
  // neither went wrong.
  return uploader.uploads.store.getState().error || uploader.steps.state.getState().error;
}

async function openRecorder(place: SoundPlace): Promise<Way> {
  const { createRecordedSound } = await import("../recorded/recordedSoundFlow");
  const flow = createRecordedSound(place);
  const { recording, view, steps } = flow;
  flow.open();
  let error = "";

  async function send(onSelect: SelectSound) {
    const { recorded } = view.getState();
    // An error text doesn't stop the `leave` below. Nothing is shown after it, so the next tap
    // begins afresh.
    error = await upload({ ...place, entry: flow.entry, recorded, onSelect });
    flow.leave();
  }

  return {
    async tap(onSelect) {
      const { shown } = view.getState();
      if (shown === "upload") await send(onSelect);
      else if (!shown) await flow.begin();
      else if (recording.store.getState().sample) flow.takeRecording();
      else {
        // Not awaited, because the clock only moves on below: 11 seconds, one more than the least
        // the recorder's page asks for.
        flow.record();
        await idle(steps);
        await pass(11);
        recording.finish();
        await pass(1);
      }
    },
    error: () => error,
    close: flow.close,
  };
}

/** The film comes from the phone, unless it is in the library already. */
async function openFilm(place: SoundPlace, film?: CloudFile): Promise<Way> {
  const { createVideoAudio, isOver } = await import("../film/videoAudioFlow");
  const flow = createVideoAudio(place);
  const { store, steps } = flow;
  flow.open();

  async function pick() {
    const inputs = { ...place, entry: flow.entry, onSelect: flow.take };
    // A film from the library skips the uploader. One from the phone reaches `flow.take` as the
    // uploader's taker.
    if (film) await flow.take(film);
    else if (await upload(inputs)) flow.leave();
    await idle(steps);
  }

  return {
    async tap(onSelect) {
      // The order counts, as each branch builds on the ones before it. A receipt without a task is
      // first asked about, and submitted only if that gives nothing. A task has a `file` field
      // only when it is ready, so that is what allows its use.
      const { shown, receipt, task } = store.getState();
      if (!shown) await flow.begin();
      else if (shown === "picker") await pick();
      else if (!receipt) await flow.chooseAnother();
      else if (!task) (await flow.query()) || (await flow.submit());
      else if ("file" in task) await flow.use(onSelect);
      else if (isOver(task)) await flow.finish();
      else if (steps.state.getState().failed) await flow.query();
      else {
        // Nothing is left to tap while the task is under way, so time passes instead.
        await pass(2);
        await idle(steps);
      }
    },
    error: () => steps.state.getState().error,
    close: flow.close,
  };
}

/**
 * The keys also serve as the names of the tests.
 */
export const ways = { "a recording": openRecorder, "the sound of a film": openFilm };

/** What lies on the phone, or is said into it, whenever it is asked for. */
export async function offersFor(way: keyof typeof ways): Promise<Device["offers"]> {
  if (way === "a recording") return [{ name: "说.m4a", type: "audio/mp4", content: hum(12) }];
  const content = new Uint8Array(await quickPainter.draw({ kind: "film" } as never));
  return [{ name: "片.mp4", type: "video/mp4", content }];
}

/**
 * The most taps of one seeker, counted over all its visits, so a way that never ends still gets to
 * its complaint.
 */
const patience = 60;

/** Wants a sound, and taps what the page offers until it was taken. */
export async function createSeeker(way: keyof typeof ways) {
  const token = await newSession(service);
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const { network, secrets } = signedInDevice(service, token);
  const offers = await offersFor(way);
  const [film] = offers;
  const isFilm = film?.type === "video/mp4";
  const file = isFilm ? await addFile(service, token, teamId, film) : undefined;
  // Holds ids, so the same sound taken twice counts once. A second copy shows in the library's
  // total instead.
  const taken = new Set<number>();
  let taps = 0;

  // One stay on the page, ended by a taken sound, spent patience or `isOn` turning false.
  async function visit(isOn: () => boolean) {
    const page = await ways[way]({ ...(await openApp()), profileId: 327 }, file);
    for (; taken.size === 0 && isOn() && taps < patience; taps += 1)
      await page.tap(async ({ id }) => taken.add(id));
    page.close();
  }

  return {
    network,
    async use(device: Device, isOn: () => boolean) {
      // The same session goes to each device, so its pages act for the member whose library
      // `complaint` reads.
      device.secrets = secrets;
      // Three rounds of the same offers, so one can be asked for again after a broken attempt.
      device.offers = [...offers, ...offers, ...offers];
      // A visit that throws is followed by another. The count rises here too, so pages that fail
      // before their first tap can't keep this going for ever.
      for (; taken.size === 0 && isOn() && taps < patience; taps += 1)
        await visit(isOn).catch(() => {});
    },
    async complaint() {
      const { total } = (await call(`mobile/audio-library?teamId=${teamId}`)).value;
      if (taken.size === 1 && total === 1) return undefined;
      return `${taken.size} sounds taken, ${total} in the library`;
    },
  };
}
