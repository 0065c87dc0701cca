/*
 * Renders the shared controls, rows and sheets and checks them as a screen reader or a finger
 * meets them: by role, spoken name, state and the callbacks they fire. The language is set to
 * American English before each test, so Chinese copy handed to a component is looked for by its
 * English words. Several tests play the owner by rendering again with new props, which shows what
 * a control takes from outside and what it must not change by itself.
 */
import NativeSlider from "@react-native-community/slider";
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import { useState } from "react";
import { AccessibilityInfo } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { i18n } from "@/i18n/runtime";
import { BeneathSheets } from "./beneath-sheets";
import { ConfirmationDialog } from "./confirmation-dialog";
import { ContentRow } from "./content-row";
import { DataState } from "./data-state";
import { IconButton } from "./icon-button";
import { Input } from "./input";
import { MaterialSheet } from "./material-sheet";
import { SegmentedControl, SegmentedTabList } from "./segmented-control";
import { SettingsButton, SettingsSwitch } from "./settings-row";
import { Slider } from "./slider";
import { Tabs, TabsContent } from "./tabs";
import { Text } from "./text";

jest.mock("@gorhom/bottom-sheet", () => require("@gorhom/bottom-sheet/mock"));

// The tests share one i18n instance and the first of them leaves it in German; without this reset
// the English names looked for later would not be found.
beforeEach(() => act(() => i18n.changeLanguage("en-US")));
// Restoring real timers here, and not at the end of the test that fakes them, also covers a test
// that fails midway.
afterEach(() => jest.useRealTimers());

test("copy follows the interface language, a learner's words do not", async () => {
  render(
    <>
      <Text>重试</Text>
      <Text localize={false}>保存</Text>
      <Text>{fillCopy("{count} 个章节", { count: 12 })}</Text>
      <Input placeholder="搜索" />
      <IconButton Icon={ArrowLeft} label="返回" />
    </>,
  );
  screen.getByText("Retry");
  screen.getByText("保存");
  // Checks that the count was filled in and the noun translated, without fixing which English word
  // it is.
  screen.getByText(/^12 [a-z]+$/);
  screen.getByLabelText("Search");
  screen.getByRole("button", { name: "Back" });
  // Nothing is rendered again by hand: the mounted components have to pick up the new language
  // themselves.
  await act(() => i18n.changeLanguage("de-DE"));
  screen.getByText("Erneut versuchen");
  screen.getByPlaceholderText("Suchen");
  screen.getByRole("button", { name: "Zurück" });
});

test("a failure is said aloud when it comes, in the interface language, and once", () => {
  const say = jest
    .spyOn(AccessibilityInfo, "announceForAccessibilityWithOptions")
    .mockImplementation(() => {});
  const { rerender } = render(<Text>保存</Text>);
  rerender(<Text role="alert">保存失败，请稍后重试。</Text>);
  rerender(<Text role="alert">保存失败，请稍后重试。</Text>);
  // Three renders lead to one call: the first text is no alert, and the third render repeats the
  // alert unchanged.
  expect(say.mock.calls.map(([text]) => text)).toEqual([screen.getByRole("alert").props.children]);
  // A capital Latin letter at the start shows that the translation was spoken, not the Chinese
  // copy.
  expect(say.mock.calls[0]?.[0]).toMatch(/^[A-Z]/);
});

test("a screen reader hears of a sheet, and finds nothing beneath it until it has gone", () => {
  const say = jest.spyOn(AccessibilityInfo, "announceForAccessibilityWithOptions");
  const beneath = render(
    <BeneathSheets>
      <Text>保存</Text>
    </BeneathSheets>,
  );
  // The sheet is rendered as a tree of its own, so it has to hide the content beneath without
  // being its parent or sibling.
  const sheet = render(
    <MaterialSheet title="阅读设置" onClose={() => {}}>
      {() => null}
    </MaterialSheet>,
  );
  expect(say).toHaveBeenLastCalledWith("Reading settings", expect.anything());
  expect(beneath.queryByText("Save")).toBeNull();
  sheet.unmount();
  beneath.getByText("Save");
});

test("a screen reader moves a slider, and that counts as letting go", () => {
  const onSlidingComplete = jest.fn();
  const range = { minimum: 0, maximum: 100, step: 1, value: 97 };
  render(
    <Slider label="播放进度" {...range} onValueChange={() => {}} onSlidingComplete={onSlidingComplete} />,
  );
  for (const actionName of ["decrement", "increment"])
    fireEvent(screen.getByRole("adjustable"), "accessibilityAction", { nativeEvent: { actionName } });
  // The owner never passes a new value, so both actions start from 97: 97 - 5 gives 92, and 97 + 5
  // would be 102 but is held at the maximum of 100.
  expect(onSlidingComplete.mock.calls).toEqual([[92], [100]]);
});

test("a long film is searched through in small steps", () => {
  render(
    <Slider
      label="播放进度"
      minimum={0}
      maximum={2700}
      step={0.1}
      value={0}
      onValueChange={() => {}}
      onSlidingComplete={() => {}}
    />,
  );
  const { step } = screen.UNSAFE_getByType(NativeSlider).props;
  // Android takes 0 for a 128th of the whole.
  expect(step > 0 && step < 5).toBe(true);
});

/**
 * An owner that keeps only the first eight characters, so its value can differ from what was
 * typed. The Text beside the field shows what the owner really received.
 */
function ShortSearch() {
  const [text, setText] = useState("");
  return (
    <>
      <Input placeholder="搜索" value={text} onChangeText={(typed) => setText(typed.slice(0, 8))} />
      <Text localize={false}>{text}</Text>
    </>
  );
}

test("a word that is still composed reaches the app whole, while the field keeps it as the system parts it", () => {
  render(<ShortSearch />);
  const field = () => screen.getByLabelText("Search");
  fireEvent.changeText(field(), "har\u2006bo\u2006ur");
  screen.getByText("harbour");
  // Without the parting signs the typed text equals the owner's "harbour", so the field keeps the
  // system's own version.
  expect(field().props.value).toBe("har\u2006bo\u2006ur");
  fireEvent.changeText(field(), "har\u2006bo\u2006ur\u2006side");
  // Here "harbourside" is cut to eight letters by the owner. That no longer equals what was typed,
  // so the owner's value wins over the parted text.
  expect(field().props.value).toBe("harbours");
});

const options = [
  { value: "video", label: "视频" },
  { value: "audio", label: "音频" },
];

test("a segmented control reports a choice and shows what its owner holds", () => {
  const onChange = jest.fn();
  const { rerender } = render(
    <SegmentedControl label="等级" options={options} value="video" onChange={onChange} />,
  );
  fireEvent.press(screen.getByRole("radio", { name: "Audio" }));
  expect(onChange).toHaveBeenCalledWith("audio");
  // The choice was reported, but the owner still passes "video", so the control must not move
  // ahead of it.
  expect(screen.getByRole("radio", { name: "Video" })).toBeChecked();
  rerender(<SegmentedControl label="等级" options={options} value="audio" onChange={onChange} disabled />);
  expect(screen.getByRole("radio", { name: "Audio" })).toBeChecked();
  fireEvent.press(screen.getByRole("radio", { name: "Video" }));
  // The count stays at the one call from before, since a press on the disabled control reports
  // nothing.
  expect(onChange).toHaveBeenCalledTimes(1);
});

/**
 * The tab list gets no callback of its own: a press on it has to reach setValue through the Tabs
 * around it.
 */
function Panes() {
  const [value, setValue] = useState("video");
  return (
    <Tabs value={value} onValueChange={setValue}>
      <SegmentedTabList label="等级" options={options} value={value} />
      <TabsContent value="video">
        <Text>继续</Text>
      </TabsContent>
      <TabsContent value="audio">
        <Text>完成</Text>
      </TabsContent>
    </Tabs>
  );
}

test("tabs show the pane of the chosen one", () => {
  render(<Panes />);
  screen.getByText("Continue");
  fireEvent.press(screen.getByRole("tab", { name: "Audio" }));
  screen.getByText("Done");
  expect(screen.queryByText("Continue")).toBeNull();
  expect(screen.getByRole("tab", { name: "Audio" })).toBeSelected();
});

test("a settings row names its switch, and is locked while what it started runs", () => {
  const onPress = jest.fn();
  const onValueChange = jest.fn();
  const { rerender } = render(<SettingsButton title="删除" onPress={onPress} />);
  fireEvent.press(screen.getByRole("button", { name: "Delete" }));
  rerender(<SettingsButton title="删除" busy onPress={onPress} />);
  // The busy row can still be found by its name and says that it is busy, yet this press must not
  // add a second call.
  fireEvent.press(screen.getByRole("button", { name: "Delete", busy: true }));
  expect(onPress).toHaveBeenCalledTimes(1);
  render(<SettingsSwitch title="保存" value={false} onValueChange={onValueChange} />);
  fireEvent(screen.getByRole("switch", { name: "Save" }), "valueChange", true);
  expect(onValueChange).toHaveBeenCalledWith(true);
});

test("a data state is read aloud as busy while loading, and offers a retry afterwards", () => {
  const retry = jest.fn();
  const { rerender } = render(<DataState loading skeleton="list" title="正在加载" onRetry={retry} />);
  expect(screen.getByRole("progressbar", { name: "Loading" })).toBeBusy();
  // A retry handler is already passed while loading, but no button may offer it until the loading
  // ends.
  expect(screen.queryByRole("button")).toBeNull();
  rerender(<DataState title="登录失败，请联系支持协助排查" onRetry={retry} />);
  fireEvent.press(screen.getByRole("button", { name: "Retry" }));
  expect(retry).toHaveBeenCalledTimes(1);
});

test("a confirmation isn't answered by a double press that opened it, nor left or repeated while its action runs", () => {
  jest.useFakeTimers();
  const onClose = jest.fn();
  const onConfirm = jest.fn();
  const dialog = (pending: boolean) => (
    <ConfirmationDialog
      title="删除"
      confirmLabel="完成"
      pending={pending}
      onClose={onClose}
      onConfirm={onConfirm}
    />
  );
  // Tries each way out in turn: Cancel, Done, and the request to close that the system sends,
  // which is fired from the title and handled by an ancestor.
  const tryAll = () => {
    fireEvent.press(screen.getByRole("button", { name: "Cancel" }));
    fireEvent.press(screen.getByRole("button", { name: "Done" }));
    fireEvent(screen.getByText("Delete"), "requestClose");
  };
  const { rerender } = render(dialog(false));
  // This press comes right after the dialog opened, before any time has passed, and must be
  // ignored. The 300 ms that follow let the dialog settle, so the later presses are judged by
  // pending alone.
  fireEvent.press(screen.getByRole("button", { name: "Done" }));
  act(() => jest.advanceTimersByTime(300));
  rerender(dialog(true));
  tryAll();
  expect(onClose).not.toHaveBeenCalled();
  expect(onConfirm).not.toHaveBeenCalled();
  rerender(dialog(false));
  tryAll();
  // Cancel and the system's request close once each, hence two, and Done confirms once. The early
  // press and the round under pending added nothing.
  expect(onClose).toHaveBeenCalledTimes(2);
  expect(onConfirm).toHaveBeenCalledTimes(1);
});

test("a row never translates the title of material, and lets an accessory replace its action", () => {
  const item = {
    id: "1",
    title: "来源：BBC",
    kind: "video",
    category: "video",
    meta: "视频 · 12 min",
    tags: ["story", "science", "made up", "science"],
    isFavorited: false,
    canFavorite: true,
  } as const;
  // The spread turns the readonly tuple that "as const" gives into a mutable array.
  const { rerender } = render(<ContentRow item={{ ...item, tags: [...item.tags] }} action="继续" />);
  screen.getByText("来源：BBC");
  screen.getByRole("img", { name: "Video" });
  screen.getByText("Continue →");
  // Of the four tags two remain: the repeated "science" is shown once and the unknown "made up" is
  // left out. Science comes first although "story" was given first, so the order is not that of
  // the input.
  expect(screen.getAllByText(/^(Science|Story|made up)$/).map((tag) => tag.props.children)).toEqual([
    "Science",
    "Story",
  ]);
  rerender(
    <ContentRow
      item={{ ...item, title: "未命名媒体", untitled: true, tags: [] }}
      action="继续"
      accessory={<Text>完成</Text>}
    />,
  );
  // With untitled set the title is copy and no longer the material's own words, so this one is
  // translated.
  screen.getByText("Untitled media");
  screen.getByText("Done");
  expect(screen.queryByText("Continue →")).toBeNull();
});
