"""What a vehicle costs in the city's shops and in the phone's."""

PRECIOUS = 30000  # from this on a garage keeps a stolen one only for some hours
MONEY_IN_COIN = 500


def vehicle_prices(price, coins=0, delivery=1.1):
    """A precious vehicle has a price in coins besides its price in money. That makes it premium: nobody keeps it for
    nothing. With `coins` the phone's shop takes nothing else."""
    money = [('Default', price)] if coins else [('Default', price), ('Mobile', round(price * delivery))]
    made = [{'currencyType': 'GameMoney', 'quantity': amount, 'm_ShopType': shop} for shop, amount in money]
    if coins or price >= PRECIOUS:
        amount = coins or round(price / MONEY_IN_COIN)
        made.append({'currencyType': 'Jx_Coin', 'quantity': amount, 'm_ShopType': 'Mobile'})
    return {'m_Prices': made}
