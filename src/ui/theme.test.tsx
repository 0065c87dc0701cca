import { act, fireEvent, render, screen } from "@testing-library/react-native";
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
  override.mockClear();
  await keyValueStore.setItem("brimvex.theme", "");
});

test("the stored choice is restored for the app, its navigators and the device's own views", async () => {
  await keyValueStore.setItem("brimvex.theme", "dark");
  open();
  expect(screen.getByText("system light loading")).toBeOnTheScreen();
  await screen.findByText("dark dark ready");
  expect(screen.getByText("#23232c #161619 #fafafa")).toBeOnTheScreen();
  expect(override.mock.calls).toEqual([["dark"]]);

  pick("system");
  expect(screen.getByText("system light ready")).toBeOnTheScreen();
  expect(override).toHaveBeenLastCalledWith("unspecified");
});

test("an unknown stored value changes nothing", async () => {
  await keyValueStore.setItem("brimvex.theme", "Dark");
  open();
  await screen.findByText("system light ready");
  expect(override).not.toHaveBeenCalled();
});

test("a choice made while the store is still read wins", async () => {
  let answer = (_stored: string) => {};
  jest.spyOn(keyValueStore, "getItem").mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  open();
  pick("light");
  await act(async () => answer("dark"));
  expect(screen.getByText("light light ready")).toBeOnTheScreen();
});

test("of two quick choices the later one is stored, even when the first write is slow or fails", async () => {
  open();
  await screen.findByText("system light ready");
  let finish = (_error: Error) => {};
  jest.spyOn(keyValueStore, "setItem").mockReturnValueOnce(
    new Promise((_, reject) => {
      finish = reject;
    }),
  );
  pick("dark");
  pick("light");
  await act(async () => {});
  expect(await keyValueStore.getItem("brimvex.theme")).toBe("");
  await act(async () => finish(new Error("disk full")));
  expect(await keyValueStore.getItem("brimvex.theme")).toBe("light");
});
