/*
 * Draws the small picture of a record: a film icon at first, then a still once a preview link has
 * come. The link is asked for whenever the account, the team or the file changes, and a failure
 * leaves the icon in place.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { cloudPreview } from "@/library/cloudCalls";
import { FilmStill } from "@/library/FilmStill";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";

interface RecordFilmProps {
  accountId: string;
  teamId: number;
  fileId: number;
}

/** How the film of a record begins. */
export function RecordFilm({ accountId, teamId, fileId }: RecordFilmProps) {
  // Empty stands for no link, both while waiting and after a failure.
  const [url, setUrl] = useState("");
  const { raised, muted } = useTheme();
  useEffect(() => {
    let isWanted = true;
    cloudPreview(teamId, fileId, accountId).then(
      (preview) => isWanted && setUrl(preview.url),
      // It may have been deleted. The record tells so itself.
      () => {},
    );
    // Requests can't be called back here, so a late answer is dropped instead. Otherwise the link
    // of an earlier file could replace that of the present one.
    return () => {
      isWanted = false;
    };
  }, [accountId, teamId, fileId]);
  return (
    <View style={[styles.film, { backgroundColor: raised }]}>
      {url === "" ? (
        <UIIcon name="film" size={20} color={muted} />
      ) : (
        <FilmStill key={url} url={url} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  film: {
    width: 54,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.control,
    overflow: "hidden",
  },
});
