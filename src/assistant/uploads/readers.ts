/** The code for uploaded files. The chat loads it with the first file. */
export {
  readUploadCorrection as correctionOfReadFile,
  isFileDescription as describesFile,
  loadFileHints as knownOfFiles,
  completePictureQuestion as questionAboutPicture,
  readReplyAboutFiles as replyToFiles,
} from './repliesToFiles';
export { BOOK_ALL_LINES_COMMAND as POST_ALL, runUpload } from './runUpload';
