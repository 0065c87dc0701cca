/*
 * Mounts the redirect in a small router where onboarding is always pending, and checks that a
 * screen opened meanwhile gives way to the setup already there, which then leads on to that
 * screen.
 */
import { router, Stack, useLocalSearchParams } from "expo-router";
import { act, renderRouter, screen } from "expo-router/testing-library";
import { useState } from "react";
import { Text } from "@/ui/text";
import { useOnboardingRedirect } from "./use-onboarding-redirect";

jest.mock("@/preferences/use-onboarding-pending", () => ({ useOnboardingPending: () => true }));

function Layout() {
  useOnboardingRedirect("authenticated");
  return <Stack />;
}

/**
 * Counts mounts: the state initializer runs once for each mounted `Setup`, so a second onboarding
 * screen would read "setup 2".
 */
let setups = 0;
function Setup() {
  const [setup] = useState(() => ++setups);
  return <Text>{`setup ${setup}, then ${useLocalSearchParams().returnTo}`}</Text>;
}

const blank = () => null;

test("what opens during the learning setup waits for it, and no second one begins", async () => {
  const routes = { _layout: Layout, "(tabs)/index": blank, import: blank, credits: blank, onboarding: Setup };
  await renderRouter(routes, { initialUrl: "/" });
  screen.getByText("setup 1, then /");
  // `credits` is exempt and stays open above the setup. The import screen is not, so `dismissTo`
  // goes back down past both.
  act(() => router.navigate("/credits"));
  act(() => router.navigate("/import?shareNonce=1"));
  screen.getByText("setup 1, then /import?shareNonce=1");
  // Onboarding took the place of the first screen, so nothing lies below it.
  expect(router.canGoBack()).toBe(false);
});
