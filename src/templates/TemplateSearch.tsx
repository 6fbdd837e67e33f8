/*
 * Lets the user search the given templates, with the query, the applied search and the page of
 * results all held in the browser store, so they outlive this view. While applied is null the user
 * is still typing: a blank query shows keywords, any other shows proposals. Choosing a keyword or
 * a proposal, or submitting the query, applies the search and brings up the grid of results.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BackButton } from "@/ui/BackButton";
import { Field } from "@/ui/Field";
import { HeaderButton } from "@/ui/HeaderButton";
import { useSheetFocus } from "@/ui/overlays/useSheetFocus";
import { Page } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { type OrlimTemplate, pageSize } from "./orlimTemplateCatalog";
import { searchKeywords } from "./orlimTemplateScreenData";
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
  // The applied text wins over the typed one. Only null falls through to the query; an applied
  // empty string would stay.
  const matches = searchRows(applied ?? query, templates);
  // Stops once the pages cover all matches. If pageSize were 20, 45 matches would allow page 2 and
  // page 3, and then 60 is no longer below 45.
  const showMore = () => {
    if (searchPage * pageSize < matches.length) browser.setState({ searchPage: searchPage + 1 });
  };
  const search = (text: string) => applySearch(browser, text);
  // The order of the cases matters. A blank query is caught first, so it shows keywords whatever
  // searchRows returns for it. The empty text comes next and serves both typing and an applied
  // search, so the last two cases have at least one match.
  return (
    <Page header={<SearchHeading browser={browser} onClose={onClose} />}>
      {applied === null && query.trim() === "" ? (
        <Keywords onSearch={search} />
      ) : matches.length === 0 ? (
        <Text tone="muted" style={styles.empty}>
          没有找到相关同款
        </Text>
      ) : applied === null ? (
        <Proposals templates={matches.slice(0, 20)} onSearch={search} />
      ) : (
        <TemplateGrid
          layout="search"
          templates={matches.slice(0, searchPage * pageSize)}
          onOpen={onOpen}
          onNearEnd={showMore}
        />
      )}
    </Page>
  );
}

/**
 * Holds the field and one button with two roles, and reads the store itself, so that the typed
 * text comes from the same place as the results.
 */
function SearchHeading({ browser, onClose }: Pick<TemplateSearchProps, "browser" | "onClose">) {
  const { query, applied } = useStore(browser);
  // True only for text that is not blank and not applied yet. After a search the button therefore
  // turns from "搜索" into "取消" and closes the page.
  const canSearch = query.trim() !== "" && applied === null;
  // The field asks for focus only while no search is applied, so returning to results doesn't ask
  // for it. The keyboard's search key ignores a blank query, as the button does, but can apply the
  // same text again.
  return (
    <View style={styles.heading}>
      <BackButton label="返回同款列表" style={styles.back} onPress={onClose} />
      <View style={styles.room}>
        <Field
          ref={useSheetFocus(applied === null)}
          label="搜索同款"
          placeholder={searchHint}
          returnKeyType="search"
          value={query}
          style={styles.field}
          onChangeText={(text) => typeSearch(browser, text)}
          onSubmitEditing={() => query.trim() !== "" && applySearch(browser, query)}
        />
      </View>
      <HeaderButton
        title={canSearch ? "搜索" : "取消"}
        onPress={() => (canSearch ? applySearch(browser, query) : onClose())}
      />
    </View>
  );
}

/**
 * Shows one group of searchKeywords at a time. The remainder leads from the last group back to the
 * first: with three groups the index runs 0, 1, 2, 0.
 */
function Keywords({ onSearch }: { onSearch(text: string): void }) {
  const [index, setIndex] = useState(0);
  const { surface } = useTheme();
  // The optional call draws no keywords if there is no group at the index.
  return (
    <View style={styles.proposals}>
      <View style={styles.keywordHeading}>
        <Text kind="section">搜索更多</Text>
        <Touch
          label="换一换"
          style={styles.change}
          onPress={() => setIndex((index + 1) % searchKeywords.length)}
        >
          <Text kind="note">换一换 ⟳</Text>
        </Touch>
      </View>
      <View style={styles.keywords}>
        {searchKeywords[index]?.map((keyword) => (
          <Touch
            key={keyword}
            label={keyword}
            style={[styles.keyword, { backgroundColor: surface }]}
            onPress={() => onSearch(keyword)}
          >
            <Text>{keyword}</Text>
          </Touch>
        ))}
      </View>
    </View>
  );
}

interface ProposalsProps {
  templates: OrlimTemplate[];
  onSearch(text: string): void;
}

/**
 * The row's title and the text searched for are the same string, so the field and the results
 * match what was tapped. The owner passes at most 20 templates, which keeps this plain list short.
 */
const Proposals = ({ templates, onSearch }: ProposalsProps) => (
  <View>
    {templates.map(({ id, insTitle, title }) => (
      <Row
        key={id}
        title={`${insTitle}:${title}`}
        onPress={() => onSearch(`${insTitle}:${title}`)}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  heading: { height: 56, flexDirection: "row", alignItems: "center", paddingRight: 16 },
  back: { alignItems: "center" },
  room: { flex: 1, paddingRight: 16 },
  field: { minHeight: 38, paddingVertical: 0, borderRadius: 19 },
  empty: { paddingTop: 96, textAlign: "center" },
  proposals: { paddingHorizontal: 15 },
  keywordHeading: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  change: { height: 44, justifyContent: "center" },
  keywords: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  keyword: {
    flexBasis: "45%",
    flexGrow: 1,
    height: 44,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: radii.control,
  },
});
