import { inputRate, outputRate } from "@/sounds/call/callTool";
import type { Painter } from "../../../studio/studio";
import { createHearing, secondsOf } from "./hearing";
import { beginnings, greeting, topics } from "./topics";

interface ConversationOptions {
  draw: Painter["draw"];
  /** Decides which topic it begins with. */
  seed: number;
  /** Takes the next moment of an answer: 16-bit sound. */
  say(sound: Buffer): void;
  /** The user speaks, so whatever the phone still has to play is no longer wanted. */
  giveWay(): void;
  /** The user or the answer was heard for so many seconds. */
  countTalk(seconds: number): void;
  fail(error: unknown): void;
}

interface Answer {
  /** What is there and still to be said. */
  sound: Buffer;
  isWhole: boolean;
  isHeard: boolean;
  /** Nobody has asked for the greeting, so nobody pays for it. */
  isGreeting: boolean;
}

/** What the user says is long from so many seconds on. */
const long = 4;
/** Answers go out a little faster than they are played, should the network falter. */
const pace = 1.25;
const headerBytes = 44;

/**
 * Talks with someone whose words it doesn't understand: it hears when they speak and for how long, and
 * leads them through a topic. Its time is what it hears: for each moment from the microphone a moment of
 * the answer goes out. Gives what takes the sound of the microphone.
 */
export function createConversation({ draw, seed, ...phone }: ConversationOptions) {
  const listen = createHearing();
  const steps = topics.flatMap((_, index) => topics[(seed + index) % topics.length] ?? []);
  let count = 0;
  let answer: Answer | undefined;
  let wasInterrupted = false;

  function nextLines(seconds: number): string[] {
    const step = steps[count % steps.length] ?? "";
    const opensTopic = topics.some(([first]) => first === step);
    const usual = wasInterrupted ? "interrupted" : seconds < long ? "short" : "long";
    const choice = beginnings[opensTopic && count > 0 ? "change" : usual];
    return [choice[count % choice.length] ?? "", step];
  }

  /** The beginning is heard while the rest is made. */
  async function speak(lines: string[], isGreeting = false) {
    const own: Answer = { sound: Buffer.alloc(0), isWhole: false, isHeard: false, isGreeting };
    answer = own;
    for (const text of lines) {
      const file = await draw({ kind: "speech", text, voice: "温柔女声" });
      if (answer !== own) return;
      own.sound = Buffer.concat([own.sound, file.subarray(headerBytes)]);
    }
    own.isWhole = true;
  }

  function sayOn(current: Answer, seconds: number) {
    const length = Math.ceil(seconds * pace * outputRate) * 2;
    const moment = current.sound.subarray(0, length);
    current.sound = current.sound.subarray(length);
    if (moment.length === 0) {
      if (current.isWhole) answer = undefined;
      return;
    }
    phone.say(moment);
    if (!current.isGreeting) {
      if (!current.isHeard) count += 1;
      phone.countTalk(secondsOf(moment, outputRate));
    }
    current.isHeard = true;
  }

  speak([greeting], true).catch(phone.fail);

  return (sound: Buffer) => {
    const seconds = secondsOf(sound, inputRate);
    const { isSpeaking, begins, ended } = listen(sound);
    if (begins) {
      wasInterrupted = answer?.isHeard === true && !answer.isGreeting;
      answer = undefined;
      phone.giveWay();
    }
    if (isSpeaking) phone.countTalk(seconds);
    if (ended !== undefined) speak(nextLines(ended)).catch(phone.fail);
    if (answer) sayOn(answer, seconds);
  };
}
