const most = 4

/** The first names of a list that may be long: "النور، سبأ، المهرة، السعيدة و12 غيرها". */
export const someOf = (names: readonly string[]) =>
  names.slice(0, most).join('، ') + (names.length > most ? ` و${names.length - most} غيرها` : '')
