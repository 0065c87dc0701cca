// Node and Chromium know more than the phone's engine. What it lacks is taken away wherever tests run,
// so that a call which would crash on phones crashes there as well. `tsconfig.json` does the same for types.

const takeWhatPhonesLack = `
  delete Array.prototype.toSorted;
  for (const name of ["toSorted", "toReversed", "with"]) delete Object.getPrototypeOf(Uint8Array.prototype)[name];
  delete Object.groupBy;
  delete Map.groupBy;
  for (const name of ["PluralRules", "RelativeTimeFormat", "ListFormat", "Locale", "DisplayNames", "supportedValuesOf"])
    delete Intl[name];
  delete globalThis.FinalizationRegistry;
`;

/** What Node's own services and the local server need where plain rules are tested, but no browser flow does. */
const takeWhatOnlyNodeNeeds = `
  delete Intl.Segmenter;
  delete AbortSignal.abort;
  for (const name of ["reason", "throwIfAborted"]) delete AbortSignal.prototype[name];
`;

/** The page of a book runs in the phone's web view, which may be as old as the oldest system that we support. */
const takeWhatOldWebViewsLack = `
  delete Object.groupBy;
  delete Map.groupBy;
  delete URL.canParse;
  delete Array.prototype.at;
`;

module.exports = { takeWhatPhonesLack, takeWhatOnlyNodeNeeds, takeWhatOldWebViewsLack };
