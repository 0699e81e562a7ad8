/** The code for uploaded files. The chat loads it with the first file. */
export {
  completePictureQuestion as questionAboutPicture,
  isFileDescription as describesFile,
  loadFileHints as knownOfFiles,
  readReplyAboutFiles as replyToFiles,
  readUploadCorrection as correctionOfReadFile,
} from './fileReplies';
export { BOOK_ALL_LINES_COMMAND as POST_ALL, runUpload } from './runUpload';
