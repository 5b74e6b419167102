namespace Wadi.Rules.Tests;

public sealed class ClanRecordTests
{
    /// <summary>Whatever a kind uses reaches the other side.</summary>
    [Fact]
    public void MessagesAndMailsArriveAsTheyWereSent()
    {
        ClanMessage sent = new(ClanMessageType.NEW_CHAT_MESSAGE, 5, "نور") { Id = 1L << 52, CreatedAt = 7, Text = "مرحبا", SenderRole = ClanRole.ELDER };
        ClanMessage request = new(ClanMessageType.REQUEST_CARD_MESSAGE, 5, "Noor") { Card = CardType.Knight, RequestSize = 10, Donations = [new(6, 2), new(7, 3)] };
        ClanMessage chest = new(ClanMessageType.SOCIAL_SPENDING_MESSAGE, 5, "Noor") { Chest = ChestType.Silver, ExpiresAt = 99, Claims = [new(6, "Salim", Emo.Happy)] };
        Mail gift = new(InboxMessageTypeEnum.CHEST_GIFT) { SenderName = "Noor", ClanName = "Falcons", Chest = ChestType.Giant, ChestArena = Arena.Arena3 };
        Mail season = new(InboxMessageTypeEnum.TRIBE_CHEST) { ClanId = 9, ClanChest = new() { tribeChest_ID = 12, tribeChest_StartAt = 1000, tribeChest_EndAt = 2000 } };

        foreach (ClanMessage message in (ClanMessage[])[sent, request, chest]) Assert.Equivalent(message, ClanMessage.Read(Travel(message.Write())), strict: true);
        foreach (Mail mail in (Mail[])[gift, season]) Assert.Equivalent(mail, Mail.Read(Travel(mail.Write())), strict: true);
    }

    private static NetObject Travel(NetObject message) => NetCodec.Decode(NetCodec.Encode(message), new());
}
