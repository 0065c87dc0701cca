/*
 * Drives the steering hook through a real router by publishing sign-in statuses and opening links.
 * The first test checks the address reached and that no screen is left below it. The second mounts
 * the real sign-in screen and checks that steering back to it keeps the same form, with its text.
 */
import { type Href, router, Stack, useSegments } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { useSyncExternalStore } from "react";
import { LoginScreen } from "@/account/sign-in/login-screen";
import { I18nProvider, storedLanguage } from "@/i18n/i18n-provider";
import { getAuthStatus, publishAuthStatus, subscribeAuthStatus } from "@/server/session/auth-status";
import { useSteering } from "./use-steering";

function Layout() {
  const status = useSyncExternalStore(subscribeAuthStatus, getAuthStatus);
  useSteering(status, useSegments()[0]);
  return <Stack key={status} />;
}

const blank = () => null;
const routes = { _layout: Layout, "(tabs)/index": blank, import: blank, reader: blank, login: blank };

/**
 * `act` lets the new status render and its effects steer before the next line looks at the
 * address.
 */
const publish = (status: "authenticated" | "unauthenticated") => act(() => publishAuthStatus(status));

const open = (path: Href) => act(() => router.push(path));

test("steering leaves no way back, and a share waits for one sign-in", async () => {
  publish("authenticated");
  const { getPathnameWithParams } = await renderRouter(routes, { initialUrl: "/" });
  const expectOnly = (path: string) =>
    expect([getPathnameWithParams(), router.canGoBack()]).toEqual([path, false]);

  open("/reader");
  publish("unauthenticated");
  expectOnly("/login");

  // Steering notes nonce 7 before it leaves for the sign-in screen, and the sign-in below uses it
  // up.
  open("/import?shareNonce=7");
  expectOnly("/login");
  publish("authenticated");
  expectOnly("/import?shareNonce=7");

  // With the nonce spent, a signed-in visit to the sign-in screen ends at home and not in a second
  // import.
  open("/reader");
  open("/login");
  expectOnly("/");
});

test("a sign-up keeps what was typed and its invitation, until another invitation is opened", async () => {
  publish("unauthenticated");
  // The language is read ahead of the render, because the field is then looked up by its English
  // label without waiting.
  await storedLanguage.read();
  const options = { initialUrl: "/login?ref=12345678", wrapper: I18nProvider };
  await renderRouter({ ...routes, login: LoginScreen }, options);
  // Looked up afresh at each use, so that a form mounted anew would be found with its empty field.
  const address = () => screen.getByLabelText("Email");
  fireEvent.changeText(address(), "mira@example.com");
  // A share, a link, and a refused Google sign-in.
  for (const link of ["/import?shareNonce=8", "/reader", "/login?error=access_denied"] as const) {
    act(() => router.navigate(link));
    expect(address()).toHaveDisplayValue("mira@example.com");
    screen.getByText(/200/);
  }
  // A different `ref` is the one case here that must clear the form.
  act(() => router.navigate("/login?ref=87654321"));
  expect(address()).toHaveDisplayValue("");
});
