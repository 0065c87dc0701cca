/** What the app keeps below `cacheFiles`. All of it comes from a learner's own books and files. */
export const cacheFolders = {
  bookPackages: "brimvex-ebook-package",
  bookPictures: "brimvex-ebook-images",
  sharedFiles: "incoming-imports",
  // Android's copies of what other apps share, until we have taken it.
  sharedCopies: "expo-sharing",
  // The system's pickers leave their copies there.
  pickedPhotos: "ImagePicker",
  pickedFiles: "DocumentPicker",
} as const;
