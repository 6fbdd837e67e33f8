/** A template of these tools: an effect, a dance or a song, with a film that shows it. */
export interface EffectItem {
  id: number;
  title: string;
  /** Width by height of its film. */
  ratio?: number;
}

export interface EffectGroup {
  id: number;
  title: string;
  items: EffectItem[];
}
