/** The code for uploaded files. The chat loads it with the first file. */
export {
  completePictureQuestion,
  isFileDescription,
  loadFileHints,
  readReplyAboutFiles,
  readUploadCorrection,
} from './fileReplies';
export { BOOK_ALL_LINES_COMMAND, handleUpload as runUpload } from './handleUpload';
