import { NavigationBar } from "expo-navigation-bar";
import { StatusBar } from "react-native";

export interface SystemBarsProps {
  /** Of the page that lies under them. */
  isDark: boolean;
}

/** Keeps the clock above the page and the buttons below it readable. */
export const SystemBars = ({ isDark }: SystemBarsProps) => (
  <>
    <StatusBar barStyle={isDark ? "light-content" : "dark-content"} />
    <NavigationBar style={isDark ? "light" : "dark"} />
  </>
);
