using System.Text;

namespace Wadi.Engine;

public static class GeneralExtension
{
    /// <summary>Empties a text buffer and lets its memory go.</summary>
    public static void Clear(StringBuilder buffer)
    {
        buffer.Length = 0;
        buffer.Capacity = 0;
    }
}
