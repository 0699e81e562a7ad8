/** The code for uploaded files. The chat loads it with the first file. */
export { askedOfPicture, describesFile, knownOfFiles, replyToFiles, saidOfRead } from './repliesToFiles';
export { POST_ALL, runUpload } from './runUpload';
