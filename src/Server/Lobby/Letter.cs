namespace Wadi.Server;

/// <summary>A mail to a player.</summary>
public sealed record Letter(string To, string Subject, string Text)
{
    /// <summary>Proves that the address is the player's.</summary>
    internal static Letter OfCode(string address, bool isArabic, int code) => isArabic
        ? new(address, $"رمزك في وادي: {code}",
            $"""
            أهلا بك،

            رمز ربط بريدك الإلكتروني بلعبتك هو: {code}
            وهو صالح لمدة عشر دقائق.

            إن لم يكن الطلب منك، فلا حاجة إلى فعل أي شيء.

            وادي
            """)
        : new(address, $"Your Wadi code: {code}",
            $"""
            Hello,

            with this code your e-mail address is linked to your game: {code}
            It is valid for ten minutes.

            If you haven't asked for it, there is nothing to do.

            Wadi
            """);

    /// <summary>Opens the game that the address belongs to, for somebody who has asked on another device.</summary>
    internal static Letter OfLostDevice(string address, bool isArabic, string player, string code) => isArabic
        ? new(address, "لعبتك في وادي على جهاز جديد",
            $"""
            أهلا {player}،

            طلب أحدهم ربط هذا العنوان بلعبة أخرى، وهو مرتبط بلعبتك.
            هل تريد متابعة لعبتك على ذلك الجهاز؟ في الإعدادات هناك: «ربط جهاز»، ثم «تقدمي على جهاز آخر»، ثم هذا الرمز:

            {code}

            وهو صالح لمدة عشر دقائق، ويفتح لعبتك، فلا يعرفه أحد سواك.
            إن لم يكن الطلب منك، فلا حاجة إلى فعل أي شيء.

            وادي
            """)
        : new(address, "Your Wadi game on a new device",
            $"""
            Hello {player},

            somebody wanted to link this address to another game, but it belongs to yours.
            Do you want to go on with your game on that device? Open the settings there, then "Link a device" and "My progress is on another device", and enter this code:

            {code}

            It is valid for ten minutes. Keep it to yourself: it opens your game.
            If it wasn't you who asked, there is nothing to do.

            Wadi
            """);
}
