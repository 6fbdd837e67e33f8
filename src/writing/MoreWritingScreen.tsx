import { View } from "react-native";
import { type WritingProfile, writingEntries } from "./catalog/writingCatalog";
import { cardGrid, WritingToolCard } from "./WritingToolCard";

/** All tools that write. */
export const MoreWritingScreen = ({ onOpen }: { onOpen(profile: WritingProfile): void }) => (
  <View style={[cardGrid, { paddingVertical: 8 }]}>
    {writingEntries.map((entry, index) => (
      <WritingToolCard key={entry.id} profile={entry} index={index} onOpen={onOpen} />
    ))}
  </View>
);
