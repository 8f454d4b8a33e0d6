/** The main pointer is a finger: a field that takes text brings up the phone's keyboard. */
export const isTouchScreen = window.matchMedia("(pointer: coarse)").matches;
