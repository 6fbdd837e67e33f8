import type { Scope, Shell, ShellState } from "./shell";

/** None is open, and none is about to be. */
export const noFeature = {
  openFeature: undefined,
  checking: undefined,
} satisfies Partial<ShellState>;

/** Only the tab itself is left. */
export const nothingOpen = {
  ...noFeature,
  settingsSection: undefined,
  teamList: undefined,
} satisfies Partial<ShellState>;

export const signedOut = ({ owner }: ShellState) => ({
  ...nothingOpen,
  hasSession: false,
  user: undefined,
  workspace: undefined,
  scope: {},
  owner: owner + 1,
});

/** Tells whose the pages are. They stay as they are for someone who was only not known yet. */
export const showOwner = ({ store }: Shell, scope: Scope, known: Partial<ShellState>) =>
  store.setState(({ scope: before, owner }) => ({
    ...known,
    scope,
    ...(isOther(before, scope) && { ...nothingOpen, owner: owner + 1 }),
  }));

const isOther = (before: Scope, now: Scope) =>
  (before.accountId !== undefined && before.accountId !== now.accountId) ||
  (before.teamId !== undefined && before.teamId !== now.teamId);

/** The phone's records can't be read, mostly because it is locked; nothing of them is touched. */
export const unreadable = ({ restored }: ShellState): Partial<ShellState> => {
  const text = "无法核对本机恢复记录，请解锁设备后重试。原记录不会被自动清除。";
  return restored ? { bannerError: text } : { restoreError: text };
};
