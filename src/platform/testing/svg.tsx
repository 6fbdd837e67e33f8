export * from "../svg";
