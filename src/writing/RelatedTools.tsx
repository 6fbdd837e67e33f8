import { View } from "react-native";
import { Section } from "@/ui/Section";
import type { WritingProfile } from "./catalog/writingCatalog";
import { cardGrid, WritingToolCard } from "./WritingToolCard";
import { writingProfile } from "./writingTask";

interface RelatedToolsProps {
  /** The tool that the others are related to. */
  rootId: number;
  openId: number;
  onOpen(profile: WritingProfile): void;
}

export function RelatedTools({ rootId, openId, onOpen }: RelatedToolsProps) {
  const { relatedIds } = writingProfile(rootId);
  if (relatedIds.length === 0) return null;
  return (
    <Section title="试试以下工具">
      <View style={cardGrid}>
        {relatedIds.map((id, index) => (
          <WritingToolCard
            key={id}
            profile={writingProfile(id)}
            index={index}
            compact
            selected={id === openId}
            onOpen={onOpen}
          />
        ))}
      </View>
    </Section>
  );
}
