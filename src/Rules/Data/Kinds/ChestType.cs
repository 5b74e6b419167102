namespace Wadi.Rules;

public enum ChestType
{
    Training,
    Free,
    Crown,
    Silver,
    Gold,
    Giant,
    Magic,
    Super,
    Epic,
    Legend,
    TribeChest,
    LegendBanner,
    Social,
    DailyQuest,
    EpicBanner,
}
