import { escapeHtml } from "../../src/model/escape-html";
import type { Exchange } from "./exchange";

/** Who can be chosen on the page that stands in for Google's; the first one has an account here already. */
export const googleAccounts = [
  { id: "google-1", email: "learner@example.com", emailVerified: true, name: "林晓" },
  { id: "google-2", email: "grace@example.com", emailVerified: true, name: "Grace Okafor" },
  { id: "google-3", email: "tomas@example.com", emailVerified: true, name: "Tomás Rivera" },
];

export function googlePage({ url, response }: Exchange) {
  const state = url.searchParams.get("state") ?? "";
  const answer = (result: Record<string, string>) =>
    escapeHtml(`/api/auth/callback/google?${new URLSearchParams({ ...result, state })}`);
  const choices = googleAccounts.map(
    ({ email, name }) => `<li><a href="${answer({ code: email })}"><b>${name}</b><br>${email}</a></li>`,
  );
  response.writeHead(200, { "content-type": "text/html; charset=utf-8" }).end(`<!doctype html>
<html lang="en"><meta name="viewport" content="width=device-width"><title>Choose an account</title>
<style>
  body { font: 17px/1.5 system-ui; max-width: 24rem; margin: 3rem auto; padding: 0 1rem }
  ul { list-style: none; padding: 0 } a { display: block; padding: .75rem 0; color: inherit }
  li + li { border-top: 1px solid #8884 }
</style>
<h1>Choose an account</h1>
<p>This page of the local server takes Google's place.</p>
<ul>${choices.join("")}</ul>
<a href="${answer({ error: "access_denied" })}">Cancel</a>
</html>`);
}

/**
 * The phone opens provider pages through this address of the sign-in library, which lets only real, encrypted
 * ones pass; the stand-in page is neither.
 */
export function openGooglePage({ url, response }: Exchange) {
  const page = new URL(url.searchParams.get("authorizationURL") ?? "", url);
  response.writeHead(302, { location: `/google${page.search}` }).end();
}
