namespace Wadi.Rules;

/// <summary>What players, and the opponents of the first battles, can say in a battle: four feelings, then phrases.</summary>
public enum ChatType
{
    EMOTION_HAPPY,
    EMOTION_ANGRY,
    EMOTION_CRY,
    EMOTION_LAUGH,
    GOODLUCK_TEXT,
    WELLPLAYED_TEXT,
    WOW_TEXT,
    THANKS_TEXT,
    GOODGAME_TEXT,
    OOPS_TEXT,
    NPC1_Start,
    NPC2_Start,
    NPC3_Start,
    NPC4_Start,
    NPC16_Start,
    NPC1_Tower,
    NPC2_Tower,
    NPC3_Tower,
    NPC4_Tower,
}
