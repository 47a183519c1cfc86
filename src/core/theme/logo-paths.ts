/** The mark on a grid of 48 by 52: the letter is a stroke 7 wide, the nut is filled. */
export const logoPaths = {
  letter: 'M6.5 8v7c0 8 7.5 12.5 17.5 12.5S41.5 23 41.5 15V8',
  nut: 'm24 33 6.5 3.75v7.5L24 48l-6.5-3.75v-7.5zm0 4.9a2.6 2.6 0 1 0 0 5.2 2.6 2.6 0 0 0 0-5.2',
}
