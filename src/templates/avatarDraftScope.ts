/** Names the drafts and receipts of a voice or avatar tool; work begun from a template has its own. */
export const avatarDraftScope = (accountId: string, teamId: number, template?: { id: number }) =>
  `${accountId}:${teamId}${template ? `:template-${template.id}` : ""}`;
