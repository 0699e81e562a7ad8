// What require() gives for a picture: its number among the app's files.
module.exports = 1;
