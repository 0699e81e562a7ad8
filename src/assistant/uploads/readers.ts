/** The code for uploaded files. The chat loads it with the first file. */
export {
  correctionOfReadFile,
  describesFile,
  knownOfFiles,
  questionAboutPicture,
  replyToFiles,
} from './repliesToFiles';
export { POST_ALL, runUpload } from './runUpload';
