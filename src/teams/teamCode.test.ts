import { typedTeamCode } from "./teamCode";

const code = "0123456789abcdef".repeat(3);
const link = `https://www.tarvo.test/team-join?code=${code}`;

test.each([
  code,
  `  ${code.toUpperCase()}\n`,
  link,
  link.replace(code, code.toUpperCase()),
  link.replace(".test", ".test:443"),
  `${link}#`,
])("%s is an invitation", (text) => {
  expect(typedTeamCode(text)).toBe(code);
});

test.each([
  "",
  code.slice(1),
  `${code}0`,
  code.replace("0", "g"),
  link.replace("https", "http"),
  link.replace("www", "evil"),
  link.replace(".test", ".test:444"),
  link.replace("www", "me@www"),
  link.replace("join", "join/"),
  `${link}&code=${code}`,
  `${link}&from=1`,
  `${link}#here`,
  link.slice(0, -1),
])("%s is none", (text) => {
  expect(typedTeamCode(text)).toBeUndefined();
});
