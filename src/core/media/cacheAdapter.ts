import type { FileInfo } from "@/platform/files";
import type { CacheDirectory, CacheLease, CacheRef } from "./nativeCacheJournal";

/** What the media cache needs of the device. */
export interface NativeCacheAdapter {
  load(): Promise<string | null>;
  save(journal: string): Promise<void>;
  setAside(journal: string): Promise<void>;
  /** The names in a folder; none when there is no such folder. */
  list(directory: CacheDirectory): Promise<string[]>;
  stat(ref: CacheRef): Promise<FileInfo | null>;
  remove(ref: CacheRef): Promise<void>;
  uri(ref: CacheRef): string;
  /** Nothing for a file outside the cache folders. */
  reference(uri: string): CacheRef | null;
  uuid(): string;
  isErased(accountId: string): Promise<boolean>;
  /** Whether an upload that is not yet seen through still needs the lease. */
  keepUpload(lease: CacheLease): Promise<boolean>;
  /** Whether the receipts that may have named the lease were lost. */
  hasLostReceipts(lease: CacheLease): Promise<boolean>;
}
