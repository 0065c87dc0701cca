/** The sheet's own field fails in a browser when it loses the focus, and there is no keyboard to make room for. */
export { TextInput as SheetTextInput } from "react-native";
