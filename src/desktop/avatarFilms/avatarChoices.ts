import type { ProjectName } from "@/projects/reloadProjectNames";
import type { AvatarCatalogue, AvatarRequest, AvatarSelection } from "./avatarRecords";

/** Who is to speak which sound of a project. Nothing is chosen as long as an id is empty. */
export interface AvatarChoices {
  projectId: string;
  avatarId: string;
  audioId: string;
  /** The user may use the likeness and the voice, for exactly these choices. */
  consent: boolean;
  /** What the choices were called, for when the catalogue doesn't tell. */
  names: { project?: string; avatar?: string; audio?: string };
  catalogue?: AvatarCatalogue;
}

export const noChoices = {
  projectId: "",
  avatarId: "",
  audioId: "",
  consent: false,
  names: {},
} satisfies AvatarChoices;

export const nameIn = (entries: ProjectName[] | undefined, id: string) =>
  entries?.find((entry) => entry.id === id)?.name;

/** What the choices are called, as far as anyone has told. */
export function namesOf({ catalogue, projectId, avatarId, audioId, names }: AvatarChoices) {
  const { projects, avatars, media } = catalogue ?? {};
  return {
    project: nameIn(projects, projectId) ?? names.project ?? (projectId ? "原项目" : "请选择项目"),
    avatar:
      nameIn(avatars, avatarId) ?? names.avatar ?? (avatarId ? "原选择形象" : "请选择项目形象"),
    audio: nameIn(media, audioId) ?? names.audio ?? (audioId ? "原选择配音" : "请选择已完成配音"),
  };
}

/** What a request about a project remembers of the choices. */
export function selectionFor(projectId: string, choices: AvatarChoices): AvatarSelection {
  const { catalogue, avatarId, audioId, consent } = choices;
  if (projectId !== choices.projectId) {
    const projectName = nameIn(catalogue?.projects, projectId);
    return { projectId, authorized: false, ...(projectName && { projectName }) };
  }
  const { project, avatar, audio } = namesOf(choices);
  return {
    projectId,
    authorized: consent,
    projectName: project,
    ...(avatarId && { avatarId, avatarName: avatar }),
    ...(audioId && { audioId, audioName: audio }),
  };
}

/** The choices as they were when the request was made. */
export function choicesOf({ projectId = "", input, selection }: AvatarRequest) {
  const { projectName, avatarName, audioName } = selection ?? {};
  return {
    projectId,
    avatarId: input?.parameters.avatarId ?? selection?.avatarId ?? "",
    audioId: input?.assetIds[0] ?? selection?.audioId ?? "",
    consent: input !== undefined || selection?.authorized === true,
    names: { project: projectName, avatar: avatarName, audio: audioName },
  } satisfies AvatarChoices;
}

/** Whether a plan was asked for exactly these choices. */
export const isAbout = (
  { input }: AvatarRequest,
  { projectId, avatarId, audioId }: AvatarChoices,
) =>
  input?.projectId === projectId &&
  input.parameters.avatarId === avatarId &&
  input.assetIds[0] === audioId;

/** Whether the desktop client can use what was chosen. */
export function isComplete({ catalogue, projectId, avatarId, audioId, consent }: AvatarChoices) {
  const isThere = (entries: { id: string; projectId?: string }[], id: string) =>
    entries.some((entry) => entry.id === id && entry.projectId === projectId);
  return (
    consent &&
    catalogue?.available === true &&
    isThere(catalogue.avatars, avatarId) &&
    isThere(catalogue.media, audioId)
  );
}
