/*
 * Takes one visit from a stored receipt or a fresh budget through consent, socket and audio to a
 * settled end, and publishes its state in a store. `open` runs `prepare` and `confirm` runs
 * `dial`, both inside `work`, which hands a thrown error to `fail` and so to `stop`. The receipt
 * is stored before the call is submitted, so a visit that breaks off leaves behind what the next
 * one needs to ask about it. Since `stop` or `close` can come during a wait, the steps check
 * `goesOn` again before they go on.
 */
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { serviceNow } from "@/core/net/accountClient";
import { demand, sameJson } from "@/core/records";
import { onSessionExpired } from "@/core/session/session";
import { operationReceipts } from "@/paid/operationReceipts";
import { priceRenewed } from "@/paid/renewExpired";
import { isForeground, onForegroundChange } from "@/platform/foreground";
import { randomUuid } from "@/platform/random";
import { prepareRealtimeAudio, type RealtimeAudioSession } from "./callAudio";
import { type CallLine, openCallLine } from "./callLine";
import { callService, isUnknown } from "./callService";
import {
  isOver,
  type RealtimeQuote,
  type RealtimeReceipt,
  type RealtimeTask,
  readRealtimeReceipt,
  readRealtimeTask,
} from "./callTask";
import { longestCall, realtimeModel } from "./callTool";

interface CallState {
  /** The budget that waits for the user's consent. */
  quote?: RealtimeQuote;
  /**
   * Belongs to the quote on show: `offer` resets it with each new quote.
   */
  consent: boolean;
  /** The call is being prepared or dialled. */
  busy: boolean;
  error: string;
  phase: string;
  muted: boolean;
  /** Whole seconds since the service began to listen. */
  elapsed: number;
  /** What is known of the call, with what it came to. */
  task?: RealtimeTask;
  /** Nothing of this visit goes on any more: another one can begin. */
  isOver: boolean;
}

const notAgreed = "请重新核对并同意本次通话预算";

const talking = "通话中";
const held = "其他通话正在使用声音，结束后继续";

const inBackground = "应用已进入后台，原通话已停止";

export type CallFlow = ReturnType<typeof createCallFlow>;

/**
 * One visit of the call page, with one call at most. A call that an earlier visit left behind is asked
 * about and ended, never dialled again.
 */
export function createCallFlow(scope: { accountId: string; teamId: number }) {
  const { accountId, teamId } = scope;
  const store = createStore<CallState>(() => ({
    consent: false,
    busy: false,
    error: "",
    phase: "准备通话",
    muted: false,
    elapsed: 0,
    isOver: false,
  }));
  const service = callService(scope);
  const receipts = operationReceipts(
    `tarvo.mobile.realtime-receipt.v1:${accountId}:${teamId}`,
    "通话",
    (text) => readRealtimeReceipt(text, accountId, teamId),
  );

  let isOpen = false;
  let isStopped = false;
  /** The question for the microphone takes the app out of the foreground. */
  let isAsking = false;
  // Set once and kept for the rest of the visit, which is why `dial` refuses a second call.
  let receipt: RealtimeReceipt | undefined;
  let audio: RealtimeAudioSession | undefined;
  let line: CallLine | undefined;
  let clock: ReturnType<typeof setInterval> | undefined;
  let stopping: Promise<void> | undefined;
  let listening: (() => void)[] = [];

  const goesOn = () => isOpen && !isStopped;
  const setPhase = (phase: string) => store.setState({ phase });

  // The phase changes before `stop`, so `end` doesn't take the call for one that ended normally.
  // What `query` learns later may still replace it.
  function fail(error: unknown) {
    store.setState({ error: errorText(error, "实时语音已中断"), phase: "原通话已停止" });
    stop();
  }

  // A second request while one is busy is dropped, not queued. A failure is handled before `busy`
  // is reset, but the ending it starts may still be running then.
  async function work(step: () => Promise<void>) {
    if (store.getState().busy) return;
    store.setState({ busy: true, error: "" });
    await step().catch(fail);
    store.setState({ busy: false });
  }

  async function prepare() {
    const stored = await receipts.read();
    if (!goesOn()) return;
    // An old call is only asked about: no microphone, no new quote, and the visit is over
    // afterwards.
    if (stored) {
      receipt = stored;
      await query(stored);
      store.setState({ isOver: true });
      return;
    }
    await service.demandReady();
    if (!goesOn()) return;
    isAsking = true;
    const session = await prepareRealtimeAudio(randomUuid(), say, fail, hold).finally(() => {
      isAsking = false;
    });
    // The visit ended while `audio` was still unset, so `end` couldn't close this session.
    if (!goesOn()) return session.close();
    audio = session;
    // The foreground listener ignores the app's absence during the question, so it is checked
    // here. `audio` is already set, and a failure closes it through `end`.
    demand(isForeground(), inBackground);
    audio.setMuted(store.getState().muted);
    await offer();
  }

  async function offer(error = "") {
    const quote = await service.quote();
    if (goesOn()) store.setState({ quote, consent: false, error, phase: "请确认本次通话预算" });
  }

  function say(pcm: string) {
    demand(line, "原实时音频连接已中断或拥塞");
    line.say(pcm);
  }

  // Without a line there is no talk to hold, and the phase of the preparation stays.
  function hold(isHeld: boolean) {
    if (line) setPhase(isHeld ? held : talking);
  }

  async function dial() {
    const { quote, consent } = store.getState();
    demand(!isStopped && quote && consent && !receipt && audio, notAgreed);
    // A budget that ran out is no reason to end the visit.
    if (quote.expiresAt <= serviceNow()) return offer(priceRenewed);
    await audio.activate();
    // `activate` may take a while. If consent was withdrawn or the quote object replaced
    // meanwhile, dialling stops quietly, with nothing stored or submitted.
    const isSame = store.getState().quote === quote && store.getState().consent;
    if (!goesOn() || !isSame) return;
    const { quoteToken, points } = quote;
    const own = await receipts.create({
      accountId,
      teamId,
      requestId: randomUuid(),
      quoteToken,
      model: realtimeModel,
      points,
    });
    // Reading the receipt back proves it was kept before the service hears of the call. On a
    // mismatch `receipt` is still unset, so `end` has nothing to settle.
    demand(sameJson(await receipts.read(), own), "原通话回执未确认保存，未开始模型连接");
    receipt = own;
    if (!goesOn()) return;
    store.setState({ quote: undefined, consent: false, phase: "连接原通话" });
    const { state } = await accept(await service.submit(own), own);
    // An end that ran during the submit may have reached the service before the call did, so it is
    // asked for again. If that end still runs, this joins it.
    if (!goesOn()) return stop();
    demand(state === "accepted", "原通话已使用或需核对，不会重新连接");
    const ticket = await service.ticket(own);
    if (!goesOn()) return stop();
    // Nothing is awaited between the last check and this assignment, so a later `end` finds the
    // line and hangs it up.
    line = openCallLine(ticket, {
      onReady: begin,
      onSound: (pcm) => audio?.play(pcm),
      onSpeech: () => audio?.clearPlayback(),
      onEnd: async (task) => {
        await accept(task, own);
        await stop();
      },
      onClose: stop,
      onFailure: fail,
    });
  }

  async function begin() {
    audio?.setMuted(store.getState().muted);
    await audio?.start();
    // When stopped during `start`, `end` has already cleared the clock, and one set now would tick
    // on.
    if (!goesOn()) return;
    const startedAt = Date.now();
    store.setState({ elapsed: 0, phase: talking });
    clock = setInterval(() => {
      // Counted from the start time, not from ticks, so late ticks lose nothing: 2.9 seconds show
      // as 2, and 301 as 300.
      const seconds = Math.floor((Date.now() - startedAt) / 1000);
      store.setState({ elapsed: Math.min(longestCall, seconds) });
    }, 1000);
  }

  // Checks a reply against the receipt and the task known so far, then keeps the call's number
  // with the receipt. After `close` it just returns the task and leaves store and receipt alone.
  async function accept(reply: unknown, own: RealtimeReceipt): Promise<RealtimeTask> {
    const task = readRealtimeTask(reply, own, store.getState().task);
    if (!isOpen) return task;
    const known = await receipts.remember(own, task.callId);
    if (known) {
      receipt = known;
      store.setState({ task });
    }
    return task;
  }

  /** Asks what became of the call. Once that is final, the next visit can make a new one. */
  async function query(own: RealtimeReceipt) {
    try {
      const task = await accept(await service.query(own), own);
      setPhase(phaseOf(task));
      if (task.message) store.setState({ error: task.message });
      // While the call isn't final the receipt stays, and the next visit asks again.
      if (isOver(task)) await receipts.clear(own);
    } catch (error) {
      // Just the answer that the service doesn't know the request clears the receipt. After
      // another error the call may exist, so the receipt is kept.
      if (!isUnknown(error)) throw error;
      await receipts.clear(own);
      setPhase("原通话尚未受理，未重新拨号");
    }
  }

  // Ends the call at the service, then asks for its final state in either case, because `query`
  // clears the receipt of a call that is over.
  async function settle(own: RealtimeReceipt) {
    const task = await service.end(own);
    if (task === undefined) {
      await receipts.clear(own);
      setPhase("原通话已取消，未发起模型连接");
    } else await accept(task, own);
    await query(own);
  }

  async function end() {
    // Both are taken out before the first wait, so a later end can't hang up or close them twice.
    const [oldLine, oldAudio] = [line, audio];
    line = undefined;
    audio = undefined;
    clearInterval(clock);
    store.setState({ quote: undefined, consent: false });
    oldLine?.hangUp();
    // Failures are shown, not thrown, so trouble with the audio doesn't cut short the settling,
    // nor the other way round.
    const show = (fallback: string) => (error: unknown) =>
      store.setState({ error: errorText(error, fallback) });
    await Promise.all([
      oldAudio?.close().catch(show("原音频设备关闭待核对")),
      receipt && settle(receipt).catch(show("原通话结束状态待核对")),
    ]);
    // The phase is still that of a running call when settling failed before it could name an
    // outcome.
    if ([talking, held].includes(store.getState().phase)) setPhase("通话已结束");
    store.setState({ isOver: true });
  }

  /** Ends whatever runs. Whoever asks meanwhile waits for the same end. */
  function stop(): Promise<void> {
    isStopped = true;
    // Forgotten once done, so a later `stop` runs `end` anew, as `dial` needs after a late submit.
    stopping ??= end().finally(() => {
      stopping = undefined;
    });
    return stopping;
  }

  return {
    store,
    open() {
      isOpen = true;
      isStopped = false;
      listening = [
        onSessionExpired(() => fail(new Error("登录状态已变化，原通话已停止"))),
        onForegroundChange((isBack) => {
          const { task } = store.getState();
          // Leaving the app also ends a visit that is still preparing, but a call already over
          // gets no error.
          const isRunning = goesOn() && !isAsking && !(task && isOver(task));
          if (!isBack && isRunning) fail(new Error(inBackground));
        }),
      ];
      return work(prepare);
    },
    close() {
      // Comes first so that replies still on their way no longer change the store. The end isn't
      // awaited here; `stop` gives its promise.
      isOpen = false;
      for (const stopListening of listening) stopListening();
      stop();
    },
    setConsent: (consent: boolean) => store.setState({ consent }),
    toggleMuted() {
      const muted = !store.getState().muted;
      // Kept even without audio: `prepare` and `begin` pass the choice on.
      store.setState({ muted });
      audio?.setMuted(muted);
    },
    confirm: () => work(dial),
    stop,
  };
}

/**
 * States that aren't final, such as "accepted" or "review", reach the last line.
 */
function phaseOf({ state }: RealtimeTask): string {
  if (state === "ended") return "通话已结束";
  if (state === "failed" || state === "cancelled") return "原通话已结束，预占已退回";
  return "原通话待核对，不会自动重新拨号";
}
