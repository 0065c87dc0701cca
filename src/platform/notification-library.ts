type Library = typeof import("expo-notifications");
let library: Promise<Library> | undefined;

/** The module is heavy, so it is loaded when somebody first needs it, for whatever purpose. */
export function loadNotificationLibrary() {
  library ??= import("expo-notifications").then((notifications) => {
    // Without this a reminder that arrives while the app is open would not be shown at all.
    notifications.setNotificationHandler({
      handleNotification: async () => ({
        shouldShowBanner: true,
        shouldShowList: true,
        shouldPlaySound: true,
        shouldSetBadge: false,
      }),
    });
    return notifications;
  });
  return library;
}
