import { initialWindowMetrics, SafeAreaProvider } from "react-native-safe-area-context";
import { readMobileProduct } from "@/core/products";
import { configuration } from "@/platform/configuration";
import { MobileScrollStyle } from "@/platform/MobileScrollStyle";
import { AndroidUpdateNotice } from "./AndroidUpdateNotice";
import { MobileApp } from "./MobileApp";

const product = readMobileProduct(configuration);

/** A browser tells its own only after a first frame, for which the app doesn't wait. */
const fullWindow = {
  frame: { x: 0, y: 0, width: 0, height: 0 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

export const App = () => (
  <SafeAreaProvider initialMetrics={initialWindowMetrics ?? fullWindow}>
    <MobileApp key={product} product={product} />
    <MobileScrollStyle />
    <AndroidUpdateNotice />
  </SafeAreaProvider>
);
