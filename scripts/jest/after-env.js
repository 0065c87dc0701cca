const { notifyManager } = require("@tanstack/react-query");
const { act, configure } = require("@testing-library/react-native");

// Generous, because the first test on an empty cache compiles the whole app.
configure({ asyncUtilTimeout: 30_000 });

// The cache tells the screens of new data outside React's own events; a test must see the redraw that follows.
notifyManager.setNotifyFunction((notify) => act(notify));
