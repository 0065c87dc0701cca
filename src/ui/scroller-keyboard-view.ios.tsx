export { View as ScrollerKeyboardView } from "react-native";
