namespace Wadi.Rules;

public enum Arena
{
    TrainingCamp,
    Arena1,
    Arena2,
    Arena3,
    Arena4,
    Arena5,
    Arena6,
    Arena7,
    Arena8,
    Arena9,
    Total,
}
