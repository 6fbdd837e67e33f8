import { isUserBusy } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import type { PaidDesk } from "./paidTool";
import { renewExpired } from "./renewExpired";

/** The first half of a paid task: what is ordered, until the user has agreed to its price. */
export function createOrderForm<Form extends object, Quote extends { expiresAt: number }, R, T>(
  desk: PaidDesk<Form, Quote, R, T>,
) {
  const { tool, words, store, steps } = desk;
  const { drafts } = tool;
  /** The request that the last price was asked for; none once the user wants no price any more. */
  let quoting = "";
  /** What the user has changed before the stored draft was read. */
  let early: Partial<Form>[] = [];

  const isTaken = () =>
    store.getState().receipt !== undefined || isUserBusy(steps.state.getState());

  const isLocked = () => !store.getState().ready || isTaken();

  const merged = (change: Partial<Form>) => ({ ...store.getState().form, ...change });

  const changed = (change: Partial<Form>) =>
    tool.readForm(tool.edited?.(store.getState().form, change) ?? merged(change));

  /** A price holds for one form, and so does what went wrong with it. */
  function place(form: Form) {
    store.setState({ form, quote: undefined, consent: false });
    steps.clearError();
  }

  function take(change: Partial<Form>) {
    const form = changed(change);
    place(form);
    if (store.getState().ready)
      drafts.save(form).catch((error) => steps.setError(error, words.draftUnsaved));
    else early.push(change);
  }

  /** Nobody sees that the stored draft is still being read, so the form takes changes meanwhile. */
  function edit(change: Partial<Form>): boolean {
    if (isTaken()) return false;
    try {
      take(change);
      return true;
    } catch (error) {
      steps.setError(error);
      return false;
    }
  }

  /** Makes the changes that came too early again, now on the stored draft. An order allows none. */
  function repeatEarly() {
    const changes = store.getState().receipt ? [] : early;
    early = [];
    changes.forEach(take);
  }

  /** Takes an uploaded file into the form. Its failure goes to the uploader, not to the page. */
  async function adopt(change: Partial<Form>, isWanted = () => true) {
    demand(!isLocked() && isWanted(), words.fileRefused);
    const form = changed(change);
    await steps.hold(() => drafts.save(form));
    demand(desk.isOpen() && isWanted(), words.fileLate);
    place(form);
  }

  const getQuote = (change: Partial<Form> = {}) =>
    steps.run(async () => {
      const { ready, receipt } = store.getState();
      demand(ready, words.notReady);
      demand(!receipt, words.pending);
      store.setState({ quote: undefined, consent: false });
      await ask(tool.readForm(merged(change)));
    });

  async function ask(wanted: Form) {
    // The request has its id from here on: a consent that is repeated stays the same operation.
    const requestId = randomUuid();
    quoting = requestId;
    const form = tool.prepare ? await tool.prepare(wanted) : wanted;
    if (!form) return;
    await drafts.save(form);
    const quote = { ...(await tool.quote(form, requestId)), requestId };
    if (quoting === requestId) store.setState({ form, quote, consent: false });
  }

  async function renewPrice() {
    const { form, quote, consent } = store.getState();
    const renew = () => {
      store.setState({ consent: false });
      return ask(form);
    };
    if (quote && consent) await renewExpired(quote, renew);
  }

  /** Drops the quote on show and one that is still being fetched. */
  function cancelQuote() {
    quoting = "";
    place(store.getState().form);
  }

  /** What the user has agreed to. Whether the price still holds, `renewPrice` looks before. */
  function agreed() {
    const { form, quote, consent, receipt } = store.getState();
    demand(quote && consent && !receipt, words.notAgreed);
    return { form, quote };
  }

  const setConsent = (consent: boolean) => store.setState({ consent });

  return {
    isLocked,
    edit,
    repeatEarly,
    adopt,
    getQuote,
    cancelQuote,
    setConsent,
    renewPrice,
    agreed,
  };
}
