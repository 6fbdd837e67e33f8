interface Track {
  id: number;
  title: string;
  duration: number;
}

/** What the studio plays for a track of the catalog: the sample and the film sound alike. */
export const trackTune = ({ id, title, duration }: Track) => ({
  text: title.replace(/-\d+$/, ""),
  seed: id,
  seconds: duration,
});
