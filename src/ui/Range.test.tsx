/*
 * Checks that touching the slider reports a value and that the grant handler returns true.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { Range } from "./Range";

test("a finger sets the value, and the page under it can't take the finger over", () => {
  const onChange = jest.fn();
  render(<Range label="音量" value={10} min={0} max={100} onChange={onChange} />);
  const range = screen.getByLabelText("音量");
  // The width starts at 0 and touches are ignored until it is known; 50 of 200 then gives 25.
  fireEvent(range, "layout", { nativeEvent: { layout: { width: 200 } } });
  expect(fireEvent(range, "responderGrant", { nativeEvent: { locationX: 50 } })).toBe(true);
  expect(onChange).toHaveBeenCalledWith(25);
});
