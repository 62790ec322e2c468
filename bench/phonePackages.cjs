/** Lets whole rooms be measured, with their screens: they load as in the tests. */
const Module = require('node:module');
const { join } = require('node:path');

const standIn = join(__dirname, '../src/testing/screenPackage.cjs');
const phonePackage = /^(react-native|expo|@react-native|@expo|uniwind)(-|\/|$)|\.(png|wav|css)$/;
const ownModule = /^(@\/|\.)/;

const resolve = Module._resolveFilename;
Module._resolveFilename = (request, ...others) => {
  if (phonePackage.test(request)) return standIn;
  if (ownModule.test(request)) {
    try {
      return resolve(`${request}.node`, ...others);
    } catch {
      // Most modules are the same for all.
    }
  }
  return resolve(request, ...others);
};
