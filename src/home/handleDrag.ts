import { PanResponder, type PanResponderGestureState } from "react-native";

type Drag = Pick<PanResponderGestureState, "dx" | "dy" | "vy">;

/** Whether a finger on the handle means to pull the sheet down. */
export const takesDrag = ({ dx, dy }: Drag) => dy > 8 && Math.abs(dx) < 30;

/** A long way down, or a short one at speed, in points for each millisecond. */
export const closesSheet = ({ dy, vy }: Drag) => dy > 55 || vy > 0.7;

/** Only the release decides: the sheet doesn't follow the finger. */
export function createHandleDrag(close: () => void) {
  // The way is counted anew once the drag is taken over.
  let before = 0;
  return PanResponder.create({
    onMoveShouldSetPanResponder: (_, drag) => {
      before = drag.dy;
      return takesDrag(drag);
    },
    onPanResponderRelease: (_, drag) => {
      if (closesSheet({ ...drag, dy: before + drag.dy })) close();
    },
  });
}
