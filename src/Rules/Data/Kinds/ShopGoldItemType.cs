namespace Wadi.Rules;

public enum ShopGoldItemType { POUCH_OF_GOLD, BUCKET_OF_GOLD, WAGON_OF_GOLD, TOTAL }
