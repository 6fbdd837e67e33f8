/** What is used of it. */
declare module "@echogarden/espeak-ng-emscripten" {
  export interface SpeechEvent {
    type: "samplerate" | "sentence" | "word" | "phoneme" | "mark" | "play" | "end";
    /** In milliseconds. */
    audio_position: number;
    id?: string | number;
  }

  export interface Speaker {
    set_voice(language: string): void;
    /** How far the pitch moves; 0 for a single tone. */
    set_range(range: number): void;
    set_pitch(pitch: number): void;
    set_rate(wordsInMinute: number): void;
    synthesize(text: string, take: (sound: Int16Array, events: SpeechEvent[]) => void): void;
  }

  export default function load(): Promise<{ eSpeakNGWorker: new () => Speaker }>;
}
