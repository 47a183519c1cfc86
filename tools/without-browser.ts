// Runs before each file of unit tests, which know no browser. Newer versions of Node bring some of its facilities, and not
// as browsers have them: locks are granted at once, and what one test keeps in the session is still there for the next.
for (const name of ['navigator', 'localStorage', 'sessionStorage', 'WebSocket'])
  Reflect.deleteProperty(globalThis, name)
