import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, TextInput, View } from "react-native";
import { useStore } from "zustand";
import { BackButton } from "@/ui/BackButton";
import { mediaViewport } from "@/ui/mediaViewport";
import { useSheetFocus } from "@/ui/overlays/useSheetFocus";
import { orlim } from "@/ui/palettes";
import { orlimSearchKeywordSets } from "./orlimSearchKeywordSets";
import { orlimStyles } from "./orlimStyles";
import { type OrlimTemplate, pageSize } from "./orlimTemplateCatalog";
import { TemplateGrid } from "./TemplateGrid";
import { applySearch, searchRows, type TemplateBrowser, typeSearch } from "./templateBrowser";

export const searchHint = "大家都在搜索“新年”";

interface TemplateSearchProps {
  browser: TemplateBrowser;
  /** The templates to search. */
  templates: OrlimTemplate[];
  onOpen(id: number): void;
  onClose(): void;
}

export function TemplateSearch({ browser, templates, onOpen, onClose }: TemplateSearchProps) {
  const { query, applied, searchPage } = useStore(browser);
  const matches = searchRows(applied ?? query, templates);
  const showMore = () => {
    const last = Math.max(1, Math.ceil(matches.length / pageSize));
    if (searchPage < last) browser.setState({ searchPage: searchPage + 1 });
  };
  const search = (text: string) => applySearch(browser, text);
  return (
    <View style={styles.page}>
      <SearchHeading browser={browser} onClose={onClose} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
          mediaViewport.notify();
          const bottom = contentOffset.y + layoutMeasurement.height;
          if (applied !== null && bottom >= contentSize.height - 300) showMore();
        }}
      >
        {applied === null && query.trim() === "" ? (
          <Keywords onSearch={search} />
        ) : matches.length === 0 ? (
          <Text style={styles.empty}>没有找到相关同款</Text>
        ) : applied === null ? (
          <Proposals templates={matches.slice(0, 20)} onSearch={search} />
        ) : (
          <TemplateGrid
            layout="search"
            templates={matches.slice(0, searchPage * pageSize)}
            onOpen={onOpen}
          />
        )}
      </ScrollView>
    </View>
  );
}

function SearchHeading({ browser, onClose }: Pick<TemplateSearchProps, "browser" | "onClose">) {
  const { query, applied } = useStore(browser);
  const canSearch = query.trim() !== "" && applied === null;
  return (
    <View style={styles.heading}>
      <BackButton label="返回同款列表" style={styles.back} onPress={onClose} />
      <TextInput
        ref={useSheetFocus(applied === null)}
        accessibilityLabel="搜索同款"
        placeholder={searchHint}
        placeholderTextColor={orlimStyles.muted}
        returnKeyType="search"
        value={query}
        style={styles.field}
        onChangeText={(text) => typeSearch(browser, text)}
        onSubmitEditing={() => query.trim() !== "" && applySearch(browser, query)}
      />
      <Pressable
        accessibilityRole="button"
        style={styles.action}
        onPress={() => (canSearch ? applySearch(browser, query) : onClose())}
      >
        <Text style={styles.actionText}>{canSearch ? "搜索" : "取消"}</Text>
      </Pressable>
    </View>
  );
}

function Keywords({ onSearch }: { onSearch(text: string): void }) {
  const { sets } = orlimSearchKeywordSets;
  const [index, setIndex] = useState(0);
  return (
    <View>
      <View style={styles.keywordHeading}>
        <Text style={styles.keywordTitle}>搜索更多</Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="换一换"
          style={styles.change}
          onPress={() => setIndex((index + 1) % sets.length)}
        >
          <Text style={styles.changeText}>换一换 ⟳</Text>
        </Pressable>
      </View>
      <View style={styles.keywords}>
        {sets[index]?.map((keyword) => (
          <Pressable
            key={keyword}
            accessibilityRole="button"
            accessibilityLabel={keyword}
            style={styles.keyword}
            onPress={() => onSearch(keyword)}
          >
            <Text style={styles.keywordText}>{keyword}</Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

interface ProposalsProps {
  templates: OrlimTemplate[];
  onSearch(text: string): void;
}

const Proposals = ({ templates, onSearch }: ProposalsProps) =>
  templates.map(({ id, insTitle, title }) => (
    <Pressable
      key={id}
      accessibilityRole="button"
      style={styles.proposal}
      onPress={() => onSearch(`${insTitle}:${title}`)}
    >
      <Text numberOfLines={1} style={styles.proposalText}>
        {`${insTitle}:${title}`}
      </Text>
    </Pressable>
  ));

const styles = StyleSheet.create({
  page: { flex: 1 },
  heading: { height: 56, flexDirection: "row", alignItems: "center" },
  back: { alignItems: "center" },
  field: {
    flex: 1,
    height: 38,
    paddingHorizontal: 15,
    paddingVertical: 0,
    borderRadius: 19,
    backgroundColor: orlim.raised,
    color: orlimStyles.text,
    fontSize: 14,
  },
  action: { width: 60, height: 48, alignItems: "center", justifyContent: "center" },
  actionText: { color: orlimStyles.text, fontSize: 14 },
  content: { paddingTop: 8, paddingBottom: 32 },
  empty: { paddingTop: 96, color: orlimStyles.muted, fontSize: 14, textAlign: "center" },
  keywordHeading: { flexDirection: "row", alignItems: "center", paddingHorizontal: 15 },
  keywordTitle: { flex: 1, color: orlimStyles.text, fontSize: 15, fontWeight: "600" },
  change: { height: 44, justifyContent: "center" },
  changeText: { color: orlimStyles.muted, fontSize: 12 },
  keywords: { flexDirection: "row", flexWrap: "wrap", gap: 10, paddingHorizontal: 15 },
  keyword: {
    flexBasis: "45%",
    flexGrow: 1,
    height: 44,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: 10,
    backgroundColor: orlimStyles.surface,
  },
  keywordText: { color: orlim.secondary, fontSize: 14 },
  proposal: {
    minHeight: 48,
    justifyContent: "center",
    marginHorizontal: 15,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: orlim.raised,
  },
  proposalText: { color: orlim.secondary, fontSize: 14 },
});
