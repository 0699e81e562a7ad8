// In the app, require() returns a number for each picture.
module.exports = 1;
