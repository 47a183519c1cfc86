import { seedTradeWith } from '../../records/trade'
import { addLongList } from '../../server/long-lists'
import { seedCastOrders } from './cast-orders'
import { writeHistory } from './history'
import { lengthenTrade } from './long-lists'
import { seedMarketOrders } from './market-orders'
import { seedSettlements } from './settlements'
import { seedStockWork } from './stock'

seedTradeWith(world => {
  writeHistory(world, () => seedStockWork(world))
  writeHistory(world, () => {
    seedMarketOrders(world)
    seedCastOrders(world)
    seedSettlements(world)
  })
})

addLongList(lengthenTrade)
