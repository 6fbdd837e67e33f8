import * as v from "valibot";
import { demand, label, reader, text, wholeNumber } from "@/core/records";
import { archiveStatus } from "./taskStates";

/** A file that is ready in the team's library, of one of some types. */
export const readyFile = <const Mimes extends readonly string[]>(
  teamId: number,
  mimes: Mimes,
  mostBytes: number,
) =>
  v.object({
    id: wholeNumber(1),
    workspaceId: v.literal(teamId),
    parentId: wholeNumber(),
    name: label(),
    kind: v.literal("file"),
    status: v.literal("ready"),
    mime: v.picklist(mimes),
    size: wholeNumber(1, mostBytes),
  });

interface ArchiveWords {
  invalid: string;
  /** There is a file before it can be ready. */
  early: string;
}

/** Reads the copy of a result in the team's library. It has a file once it is ready, and only then. */
export function createArchiveReader<File>(
  readFile: (file: unknown, teamId: number) => File,
  { invalid, early }: ArchiveWords,
) {
  const readFields = reader(
    v.object({
      status: archiveStatus,
      canRetry: v.boolean(),
      message: text(300),
      file: v.nullish(v.unknown()),
    }),
    invalid,
  );
  type Archive = Omit<ReturnType<typeof readFields>, "file"> & { file?: File };
  return (value: unknown, teamId: number): Archive => {
    const { file, ...archive } = readFields(value);
    const isSettled = archive.status === "ready" || archive.status === "removed";
    demand(!archive.canRetry || !isSettled, invalid);
    if (archive.status === "ready") return { ...archive, file: readFile(file, teamId) };
    demand(file == null, early);
    return archive;
  };
}
