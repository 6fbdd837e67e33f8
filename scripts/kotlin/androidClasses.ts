// Writes the public classes of Android as Java without bodies, so that Kotlin compiles against them where
// Android's own tools are missing. What they offer is read from their declarations for TypeScript:
//   androidClasses.ts <folder for the classes> <declarations>...
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";

interface JavaClass {
  name: string;
  kind: "class" | "abstract class" | "interface" | "@interface";
  generics: string;
  parent: string;
  interfaces: string[];
  /** Each once: what differs in its numbers only is the same here. */
  members: Set<string>;
  inner: JavaClass[];
}

/** The declarations know one kind of number only; these names stand for the long ones. */
const longNames = /Long|Millis|^(delay|uptime|timeout|length)/;

function javaType(type: string, name = ""): string {
  if (type === "number") return longNames.test(name) ? "long" : "int";
  if (/^(any$|[{(])/.test(type)) return "Object";
  return type
    .replaceAll(" | null", "")
    .replace("androidNative.Array<number>", "byte[]")
    .replace(/androidNative\.Array<(.*?)>/g, "$1[]")
    .replace(/\bstring\b/g, "String")
    .replace(/\bnumber\b/g, "Integer")
    .replace(/\bany\b/g, "?");
}

/** With a mark where there may be nothing, so that Kotlin asks for a check. */
const markedType = (type: string, name: string) =>
  (type.endsWith(" | null") ? "@org.jetbrains.annotations.Nullable " : "") + javaType(type, name);

const parametersOf = (list: string) =>
  [...list.matchAll(/(\w+): (.*?)(?=, \w+: |$)/g)]
    .map(([, name = "", type = ""], index) => `${markedType(type, name)} p${index}`)
    .join(", ");

const genericsOf = (generics = "") => generics.replaceAll(" extends any", "");

function readClass(line: string): JavaClass | undefined {
  const parts =
    /^export (abstract )?class (\w+)(<.*>)?\s+(?:extends (.+?) )?(?:implements (.+) )?\{$/.exec(
      line,
    );
  if (!parts) return undefined;
  const [, isAbstract, name = "", generics, parent = "java.lang.Object", interfaces = ""] = parts;
  const isAnnotation = interfaces.includes("java.lang.annotation.Annotation");
  return {
    name,
    kind: isAnnotation ? "@interface" : isAbstract ? "abstract class" : "class",
    generics: genericsOf(generics),
    parent: javaType(parent),
    interfaces: interfaces.match(/[\w.]+(<.*?>)?/g)?.map((type) => javaType(type)) ?? [],
    members: new Set(),
    inner: [],
  };
}

const declaration =
  /^(?<modifiers>(?:(?:public|protected|static|abstract) )+)(?<name>\w+)(?<generics><.*?>)?(?:\((?<list>.*)\))?(?:: (?<type>.+))?;$/;

/** Reads what a line declares within a class. */
function readMember(line: string, { name: owner, kind }: JavaClass): string {
  const {
    modifiers = "",
    name = "",
    generics,
    list,
    type = "",
  } = declaration.exec(line)?.groups ?? {};
  if (name === "" || name === "class") return "";
  if (list === undefined)
    return /static/.test(modifiers)
      ? constant(name, type)
      : `${modifiers}${markedType(type, name)} ${name};`;

  const parameters = parametersOf(list);
  if (name === "constructor")
    return kind.endsWith("class") ? `${modifiers}${owner}(${parameters}) {}` : "";
  const result = owner === "Builder" && type === "any" ? owner : markedType(type, name);
  const method = `${genericsOf(generics)} ${result} ${name}(${parameters})`;
  if (kind === "@interface")
    return name === "value" ? `${method} default ${type === "number" ? 0 : "{}"};` : "";
  if (kind !== "interface")
    return `${modifiers}${method}${/abstract/.test(modifiers) ? ";" : " {}"}`;
  // A method of an interface has names for what it takes only where it has a body.
  return /^(param0|$)/.test(list) ? `${method};` : `default ${method} {}`;
}

function constant(name: string, type: string): string {
  const value = Number(type);
  if (type.startsWith('"')) return `public static final String ${name} = ${type};`;
  if (Number.isNaN(value)) return `public static ${markedType(type, name)} ${name};`;
  if (type.includes(".")) return `public static final double ${name} = ${type};`;
  const isLong = Math.abs(value) >= 2 ** 31;
  return `public static final ${isLong ? "long" : "int"} ${name} = ${type}${isLong ? "L" : ""};`;
}

/** Gives Android's outermost classes by their full names. Those of Java itself are there anyway. */
function readClasses(declarations: string): Map<string, JavaClass> {
  const classes = new Map<string, JavaClass>();
  const outermost = new Map<string, JavaClass>();
  /** The packages and classes around a line. */
  const around: string[] = [];
  for (const indented of declarations.replaceAll("globalAndroid", "android").split("\n")) {
    const line = indented.trim();
    const owner = classes.get(around.join("."));
    const opened = readClass(line);
    if (owner && line.startsWith("public constructor(implementation") && owner.kind === "class")
      owner.kind = "interface";
    if (line.startsWith("}")) around.pop();
    else if (line.endsWith("{")) around.push(opened?.name ?? /module (\S+)/.exec(line)?.[1] ?? "");
    else if (owner) owner.members.add(readMember(line, owner));
    if (!opened) continue;
    const name = around.join(".");
    classes.set(name, opened);
    if (owner) owner.inner.push(opened);
    else if (/^androidx?\./.test(name)) outermost.set(name, opened);
  }
  return outermost;
}

function writeClass(one: JavaClass): string {
  const { name, kind, generics, parent, interfaces, members, inner } = one;
  const above = {
    "@interface": "",
    interface: interfaces.length ? `extends ${interfaces}` : "",
    class: `extends ${parent} ${interfaces.length ? `implements ${interfaces}` : ""}`,
  }[kind === "abstract class" ? "class" : kind];
  const body = [...members, ...inner.map((nested) => `public static ${writeClass(nested)}`)];
  return `${kind} ${name}${generics} ${above} {\n${body.join("\n")}\n}`;
}

const [folder = "", ...sources] = process.argv.slice(2);
for (const source of sources) {
  for (const [name, outermost] of readClasses(readFileSync(source, "utf8"))) {
    const file = join(folder, `${name.replaceAll(".", "/")}.java`);
    mkdirSync(dirname(file), { recursive: true });
    const home = name.slice(0, name.lastIndexOf("."));
    writeFileSync(file, `package ${home};\npublic ${writeClass(outermost)}\n`);
  }
}
