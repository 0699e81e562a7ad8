/** All that the chat needs to read files, and to hear what is said of them: one part of the app. */
export { askedOfPicture, describesFile, knownOfFiles, replyToFiles, saidOfRead } from './repliesToFiles';
export { POST_ALL, runUpload } from './runUpload';
