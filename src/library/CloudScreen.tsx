import { useEffect, useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { BusySign } from "@/ui/BusySign";
import { ListPage } from "@/ui/Page";
import type { ScrollPlace } from "@/ui/scrollMemory";
import { light, Themed } from "@/ui/theme";
import { useAndroidBack } from "@/ui/useAndroidBack";
import { LibraryEntry } from "./browse/LibraryEntry";
import { LibraryFoot } from "./browse/LibraryFoot";
import { LibraryHeading } from "./browse/LibraryHeading";
import { LibrarySheets } from "./browse/LibrarySheets";
import { ListEmpty, ListEnd, ListTop } from "./browse/ListEnds";
import { isOffered } from "./browse/libraryChoice";
import { createLibraryFlow, type Selection } from "./browse/libraryFlow";
import { UploadButton } from "./browse/UploadButton";
import { createUploadFlow } from "./upload/uploadFlow";
import { librarySource, type TeamMember } from "./upload/uploadSource";

interface CloudScreenProps extends TeamMember, Selection {
  /** Keeps where the list was left, for when it is shown again. */
  place?: ScrollPlace;
}

/** Browsing a team's files, or choosing one of them for a tool. It fills its page and scrolls by itself. */
export function CloudScreen(props: CloudScreenProps) {
  const { flow, uploads } = useLibrary(props);
  const items = useStore(flow.store, (state) => state.rows);
  const place = useStore(flow.store, (state) => state.place);
  const disabled = useStore(uploads.store, (state) => state.uploading);
  const loading = useStore(flow.store, (state) => state.loading);
  useAndroidBack(flow.goUp);
  const parts = { flow, uploads, disabled, selection: props };

  /** Shows what an upload has brought into the library, or gives it to who waits for a file. */
  async function follow(upload: Promise<number | undefined>) {
    flow.closeSheet();
    const fileId = await upload;
    if (fileId !== undefined) await flow.takeUploaded(fileId, props);
  }

  async function check(upload: Promise<number | undefined>) {
    const fileId = await upload;
    if (uploads.receipts.getState().receipts.length === 0) flow.closeSheet();
    if (fileId !== undefined) await flow.renew();
  }

  return (
    <Themed value={light}>
      <View style={{ flex: 1 }}>
        <ListPage
          place={place}
          refresh={{ isOn: false, onRefresh: flow.refresh }}
          header={<LibraryHeading {...parts} />}
          top={<ListTop {...parts} />}
          entries={items.filter((file) => isOffered(file, props))}
          keyOf={({ id }) => String(id)}
          show={(file) => (
            <LibraryEntry file={file} flow={flow} selection={props} disabled={disabled} />
          )}
          empty={<ListEmpty {...parts} />}
          end={<ListEnd {...parts} />}
          onNearEnd={flow.readOn}
          floating={<UploadButton {...parts} onUpload={(id) => follow(uploads.upload(id))} />}
          foot={<LibraryFoot {...parts} />}
        />
        {loading && <BusySign />}
      </View>
      <LibrarySheets
        flow={flow}
        member={props}
        isSelection={props.onSelect !== undefined}
        uploads={uploads}
        follow={follow}
        check={check}
      />
    </Themed>
  );
}

function useLibrary(props: CloudScreenProps) {
  const { accountId, teamId } = props;
  const [flow] = useState(() => createLibraryFlow(accountId, teamId, props));
  const [uploads] = useState(() => createUploadFlow(props, librarySource(props, props)));
  useEffect(() => {
    flow.open(props.place);
    uploads.open();
    // Whoever goes on browsing has read how the last upload ended.
    const stopClearing = flow.store.subscribe(({ loading }, before) => {
      const { error, notice } = uploads.store.getState();
      if (loading && !before.loading && error + notice !== "") uploads.clearNotes();
    });
    return () => {
      stopClearing();
      flow.close();
      uploads.close();
    };
  }, [flow, uploads, props.place]);
  return { flow, uploads };
}
