import { type ApiResponse, TransportFailure, type TransportRequest } from '@/core/http/transport'
import { Phone } from './app.fixture'
import { clock } from './clock.fixture'

/** A server that answers as a test says, and somebody who is signed in. */
export class ToldServer {
  readonly sent: TransportRequest[] = []
  /** What becomes of the next requests: a status, or an answer that waits for something. */
  answers: (number | Promise<number>)[] = []
  readonly phone = new Phone(request => this.answer(request))

  static async start() {
    const server = new ToldServer()
    await server.phone.signIn('A', 'token')
    return server
  }

  /** The next request is answered when the test says so. */
  later() {
    let answer = (_: number) => {}
    this.answers.push(new Promise(done => (answer = done)))
    return (status = 200) => {
      answer(status)
      return clock.pass(20)
    }
  }

  private async answer(request: TransportRequest): Promise<ApiResponse> {
    this.sent.push(request)
    const status = (await this.answers.shift()) ?? 200
    const response = { status, headers: new Headers(), data: { id: this.sent.length } }
    if (status === 200) return response
    throw new TransportFailure('badResponse', 'نفدت القطعة', response)
  }
}
