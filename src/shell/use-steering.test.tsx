import { type Href, router, Stack, useSegments } from "expo-router";
import { act, renderRouter } from "expo-router/testing-library";
import { useSyncExternalStore } from "react";
import { getAuthStatus, publishAuthStatus, subscribeAuthStatus } from "@/server/session/auth-status";
import { useSteering } from "./use-steering";

function Layout() {
  const status = useSyncExternalStore(subscribeAuthStatus, getAuthStatus);
  useSteering(status, useSegments()[0]);
  return <Stack key={status} />;
}

const blank = () => null;
const routes = { _layout: Layout, "(tabs)/index": blank, import: blank, reader: blank, login: blank };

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

  open("/import?shareNonce=7");
  expectOnly("/login");
  publish("authenticated");
  expectOnly("/import?shareNonce=7");

  open("/reader");
  open("/login");
  expectOnly("/");
});
