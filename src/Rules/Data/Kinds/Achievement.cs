namespace Wadi.Rules;

public enum Achievement { TeamPlayer, FriendInNeed, RoadToGlory, Gatherer, TVDirodi, Completionist, TOTAL }
