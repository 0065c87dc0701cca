// Addresses outside of the app; a release sets the variables. Each is written out in full, because the bundler puts the
// value in place of exactly this expression. The stand-ins end in ".invalid", which nobody can own.

/**
 * The web app: its help, invitation links and preset covers. Unset, the server delivers it. Screens take it as
 * `webAppOrigin` of the endpoints.
 */
export const webAppAddress = process.env.EXPO_PUBLIC_WEB_APP_ORIGIN || process.env.EXPO_PUBLIC_API_URL;

/** Where the China site's server is. Unset, it is the server of this build. */
export const chinaApiHost = process.env.EXPO_PUBLIC_CHINA_API_HOST;

/** The public site, which has the privacy pages. */
export const webSiteOrigin = (
  process.env.EXPO_PUBLIC_WEB_SITE_ORIGIN || "https://www.brimvex.invalid"
).replace(/\/+$/, "");

export const supportMailbox = process.env.EXPO_PUBLIC_SUPPORT_MAILBOX || "support@brimvex.invalid";

/** The product's own domains; their pages bring their own assistant. */
export const productDomains = ["brimvex.com", "brimvex.cn"];

/** What the review guide refers to. */
export const reviewGuideSources = {
  fluentForever: "https://www.penguinrandomhouse.com/isbn/9780385348119",
  fsrs: "https://docs.ankiweb.net/deck-options.html",
  ratings: "https://docs.ankiweb.net/studying.html",
  faq: "https://faqs.ankiweb.net/frequently-asked-questions-about-fsrs.html",
};

/** Where the server reaches the platforms that do its AI work. */
export const aiPlatformAddresses = {
  openai: "https://api.openai.com",
  deepseek: "https://api.deepseek.com",
  bailian: "https://dashscope.aliyuncs.com",
  volcano: "https://ark.cn-beijing.volces.com",
};

/** The folder with a short sample of each read-aloud voice, such as "longanyang.mp3". Unset, the web app has it. */
export const voiceSampleAddress = process.env.EXPO_PUBLIC_VOICE_SAMPLES;

/** Links of the assistant that claim to lead to Notion must lead to one of these domains. */
export const notionPageDomains = ["notion.so", "notion.site", "notion.com"];
