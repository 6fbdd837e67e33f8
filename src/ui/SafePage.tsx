import { type ReactNode, use } from "react";
import { KeyboardAvoidingView, type StyleProp, View, type ViewStyle } from "react-native";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";

interface SafePageProps {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Fills a window. The system's bars and the keyboard lie over every window of the app; what stands in
 * here keeps clear of them.
 */
export function SafePage({ style, children }: SafePageProps) {
  // Measured once for all windows: a page that slides in would else measure itself on its way.
  const bars = use(SafeAreaInsetsContext);
  return (
    <View style={[whole, { paddingTop: bars?.top, paddingBottom: bars?.bottom }, style]}>
      <KeyboardAvoidingView behavior="padding" style={whole}>
        {children}
      </KeyboardAvoidingView>
    </View>
  );
}

const whole: ViewStyle = { flex: 1 };
