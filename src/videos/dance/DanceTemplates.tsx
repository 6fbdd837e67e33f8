/*
 * Shows the template catalog one category at a time, as tiles in three columns. A tap on a tile
 * writes the template into the flow's form and opens its preview. The category on show is kept
 * here as well as in the form, because the flow can turn down an edit while an order is under way.
 */
import type { ReactNode } from "react";
import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { ListPage } from "@/ui/Page";
import { usePageWidth } from "@/ui/pageWidth";
import { SamplePreview, type ShownSample } from "../effects/SamplePreview";
import { SampleTile } from "../effects/SampleTile";
import { sampleMedia } from "../effects/sampleMedia";
import type { DanceFlow } from "./danceFlow";
import { playImageCatalog } from "./playImageCatalog";

const words = { take: "制作同款", shade: "关闭舞蹈预览", cross: "关闭舞蹈详情" };

interface DanceTemplatesProps {
  flow: DanceFlow;
  /** Above and below the templates. */
  header: ReactNode;
  foot: ReactNode;
}

/** The templates of one category after the other. A tap takes one and plays it. */
export function DanceTemplates({ flow, header, foot }: DanceTemplatesProps) {
  // The selector returns the form object itself, so a change in the store that leaves the form
  // alone causes no new render here.
  const { categoryId: chosenId, templateId } = useStore(flow.store, ({ form }) => form);
  // While a work is being made the form stays, but there is time to look around.
  const [browsedId, browse] = useState<number>();
  // Undefined until the first tap on a tab, so the form's category shows first; from then on the
  // tapped one wins.
  const categoryId = browsedId ?? chosenId;
  const [shown, show] = useState<ShownSample>();
  // Pairs the template with the category on show, since the form looks a template up by both
  // numbers.
  const take = ({ id }: ShownSample) => flow.selectTemplate(categoryId, id);
  // Each category begins at its top.
  const [place, setPlace] = useState({ current: 0 });
  // An id that is not in the catalog gives an empty list.
  const group = playImageCatalog.find(({ id }) => id === categoryId);
  const items = group?.items ?? [];
  // Three columns share the width less 36, each tile 3:4. A width of 396 gives tiles 120 wide and
  // 160 high.
  const height = (((usePageWidth() - 36) / 3) * 4) / 3;
  return (
    <>
      <ListPage
        place={place}
        header={
          <>
            {header}
            <View accessibilityRole="tablist" style={{ paddingBottom: 10 }}>
              <ChoiceRow>
                {playImageCatalog.map(({ id, title }) => (
                  <Choice
                    key={id}
                    role="tab"
                    title={title}
                    isChosen={id === categoryId}
                    onPress={() => {
                      browse(id);
                      // A new object, not a reset of current: React compares state by identity and
                      // would not notice a change inside the old one.
                      setPlace({ current: 0 });
                      flow.selectCategory(id);
                    }}
                  />
                ))}
              </ChoiceRow>
            </View>
          </>
        }
        columns={3}
        entries={items}
        keyOf={({ id }) => String(id)}
        show={(item) => {
          const { imageUrl, videoUrl } = sampleMedia(item.id);
          // A still gets no videoUrl key at all.
          const sample = { ...item, imageUrl, ...(!item.isStill && { videoUrl }) };
          return (
            <SampleTile
              {...sample}
              isFilm={!item.isStill}
              isChosen={item.id === templateId}
              height={height}
              onPress={() => {
                // This may change nothing while a picture is being ordered, as the flow's edit
                // then returns early; the preview opens all the same.
                take(sample);
                show(sample);
              }}
            />
          );
        }}
        foot={foot}
      />
      <SamplePreview
        flow={flow}
        sample={shown}
        words={words}
        onUse={take}
        onClose={() => show(undefined)}
      />
    </>
  );
}
