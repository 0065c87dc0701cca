/*
 * Serves both steps of a consent from one address. Without `allow` it asks, and its two links lead
 * back to the same path with the state and a choice; with `allow` it ends the consent and shows
 * how that went. The status is 200 in each case, also for an unknown service.
 */
import { escapeHtml } from "../../src/model/escape-html";
import { services } from "../records/connections";
import { endConsent } from "../rules/outside-services";
import type { Exchange } from "./exchange";

const page = (title: string, body: string) => `<!doctype html>
<html lang="en"><meta name="viewport" content="width=device-width"><title>${title}</title>
<style>body { font: 17px/1.5 system-ui; max-width: 24rem; margin: 3rem auto; padding: 0 1rem }</style>
<h1>${title}</h1>${body}</html>`;

/**
 * The keys are the results of endConsent, which picks the sentence directly.
 */
const outcomes = {
  connected: "Connected. Go back to Brimvex.",
  refused: "Nothing was connected. Go back to Brimvex.",
  expired: "This page has expired. Start again in Brimvex.",
};

/** The consent page of an outside service: `/connect/notion?state=…`, and its answer with `allow=yes` or `no`. */
export function connectPage({ url, response, server }: Exchange) {
  const service = services.find((name) => url.pathname === `/connect/${name}`);
  const state = url.searchParams.get("state") ?? "";
  const allow = url.searchParams.get("allow");
  const html = () => {
    if (!service) return page("Unknown service", "");
    if (allow) return page(outcomes[endConsent(server, state, allow === "yes")], "");
    // Encoded twice on purpose: first as a query, then for the HTML attribute that holds it.
    const answer = (choice: string) => escapeHtml(String(new URLSearchParams({ state, allow: choice })));
    return page(
      `Connect ${service} to Brimvex?`,
      `<p><a href="?${answer("yes")}">Allow</a></p><p><a href="?${answer("no")}">Cancel</a></p>`,
    );
  };
  response.writeHead(200, { "content-type": "text/html; charset=utf-8" }).end(html());
}
