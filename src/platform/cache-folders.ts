/** What lies below `cacheFiles` and comes from a learner: it goes with the account. */
export const cacheFolders = {
  bookPackages: "brimvex-ebook-package",
  bookPictures: "brimvex-ebook-images",
  // Copies of what was picked or shared, until its import is over.
  stagedFiles: "incoming-imports",
  // Android's copies of what other apps share, until we have taken it.
  sharedCopies: "expo-sharing",
  // The system's pickers leave their copies there.
  pickedPhotos: "ImagePicker",
  pickedFiles: "DocumentPicker",
  // Android's network client keeps answers there.
  answers: "http-cache",
} as const;
