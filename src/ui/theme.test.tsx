/*
 * Mounts the real provider around a probe that prints what the theme hooks return, so the
 * assertions read the screen as a user would. Each run writes a choice to the key-value store
 * first, then renders and waits for the read to end. The platform's colour scheme call is replaced
 * by a spy, which shows what the device would have been told.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { useTheme } from "expo-router";
import { Appearance, Pressable, Text } from "react-native";
import { keyValueStore } from "@/platform/key-value-store";
import {
  AppThemeProvider,
  type ThemePreference,
  useAppTheme,
  useStylesForClassName,
  useThemeColors,
} from "./theme";

function Probe() {
  const { preference, setPreference, isLoading } = useAppTheme();
  const { colors, dark } = useThemeColors();
  const navigation = useTheme();
  // Blank ends, `dark:text-sm` and `constructor` match no style and are dropped, so the first
  // entry is that of `text-foreground`. A lookup in a plain object would have found the inherited
  // `constructor`.
  const [text] = useStylesForClassName()(" text-foreground  dark:text-sm constructor ");
  const shown = [preference, dark ? "dark" : "light", isLoading ? "loading" : "ready"].join(" ");
  return (
    <>
      <Text>{shown}</Text>
      <Text>{`${colors.card} ${String(navigation.colors.card)} ${String(text?.color)}`}</Text>
      {(["system", "light", "dark"] as const).map((choice) => (
        <Pressable key={choice} role="button" aria-label={choice} onPress={() => setPreference(choice)} />
      ))}
    </>
  );
}

const open = () =>
  render(
    <AppThemeProvider>
      <Probe />
    </AppThemeProvider>,
  );
const pick = (choice: ThemePreference) => fireEvent.press(screen.getByRole("button", { name: choice }));
const override = jest.spyOn(Appearance, "setColorScheme").mockImplementation();

beforeEach(async () => {
  // The spy is shared by the whole file, so its earlier calls must go before they are counted.
  override.mockClear();
  await keyValueStore.setItem("brimvex.theme", "");
});

test("the stored choice is restored for the app, its navigators and the device's own views", async () => {
  await keyValueStore.setItem("brimvex.theme", "dark");
  open();
  // The first render comes before the store has answered: the choice falls back to "system", which
  // is light here.
  expect(screen.getByText("system light loading")).toBeOnTheScreen();
  await screen.findByText("dark dark ready");
  expect(screen.getByText("#23232c #161619 #fafafa")).toBeOnTheScreen();
  // Exactly one call: nothing is overridden while the choice is still being read.
  expect(override.mock.calls).toEqual([["dark"]]);

  // Unmounting makes the provider forget the value, so the next mount has to read "light" from the
  // store.
  screen.unmount();
  await keyValueStore.setItem("brimvex.theme", "light");
  open();
  await screen.findByText("light light ready");

  pick("system");
  expect(screen.getByText("system light ready")).toBeOnTheScreen();
  expect(override).toHaveBeenLastCalledWith("unspecified");
});
