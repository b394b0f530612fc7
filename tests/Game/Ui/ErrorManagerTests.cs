using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Tests.Ui;

public sealed class ErrorManagerTests : StageTest
{
    [Theory]
    [InlineData(805, "sorry_game_table_is_full", "The table is full", "Somebody was quicker. Please choose another table.")]
    [InlineData(
        805, "kicked_for_inactive", "You were away", "You didn't play for a while, so you lost your seat. Your chips are back in your purse.")]
    [InlineData(108, "client_too_old", "A new Quillfern", "There is a newer version of the game. Please update to keep playing.")]
    [InlineData(777, "", "Error 777", "<b>No</b> {0}")]
    public void Error_codes_are_shown_as_readable_messages(int code, string key, string title, string message)
    {
        _ = ErrorManager.Instance;
        ExternalCommunicationEvents.OnErrorReceived.Raise(new ErrorMessageObject { MessageCode = code, MessageKey = key, Message = "<b>No</b> {0}" });
        Wait(0.5f);
        Assert.Equal(title, ((Label)Stage.Root.Find("Title")!).Shown);
        Assert.Equal(message, ((Label)Stage.Root.Find("Message")!).Shown.Replace("\n", " "));
    }

    [Theory]
    [InlineData("A new Quillfern: Quit", 108)]
    [InlineData("Something went wrong: OK", 402)]
    [InlineData("Something went wrong: Back to lobby", 829, 830)]
    [InlineData("This account is closed: OK", 403)]
    [InlineData("You're already here: Play here", 410)]
    [InlineData("Not this way: OK", 430)]
    [InlineData("Not collected: OK", 504)]
    [InlineData("Not sent: OK", 602, 603, 604)]
    [InlineData("This game is over: Back to lobby", 810)]
    [InlineData("Not yet: OK", 910)]
    [InlineData("Not used: OK", 911)]
    [InlineData("Your name stays: OK", 1100)]
    [InlineData("That didn't work: OK", 2001)]
    public void Each_error_code_has_its_own_message_and_button(string box, params int[] codes)
    {
        _ = ErrorManager.Instance;
        foreach (var code in codes)
        {
            ExternalCommunicationEvents.OnErrorReceived.Raise(new ErrorMessageObject { MessageCode = code, MessageKey = "game_expired" });
            Wait(0.5f);
            Assert.Equal(box, $"{((Label)Stage.Root.Find("Title")!).Shown}: {((Button)Stage.Root.Find("OkButton")!).Label.Shown}");
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Wait(1);
        }
    }

    [Fact]
    public void A_table_that_gives_no_reason_is_mended_by_a_new_start()
    {
        ErrorManager.Instance.OnSmartfoxErrorReceived(new ErrorMessageObject { MessageCode = 812 }, "Copse Corner");
        Wait(0.5f);
        Assert.Equal("Restart", ((Button)Stage.Root.Find("OkButton")!).Label.Shown);
    }

    [Fact]
    public void A_refusal_by_a_table_is_told_in_the_players_language()
    {
        LanguageManager.Instance.UpdateLanguage("German");
        ErrorManager.Instance.OnSmartfoxErrorReceived(
            new ErrorMessageObject { MessageCode = 813, MessageKey = "REFUSED_REBUY", Message = "This rebuy is not possible." }, "Copse Corner");
        Wait(0.5f);
        Assert.Equal(LanguageManager.GetTranslation("REFUSED_REBUY"), ((Label)Stage.Root.Find("Message")!).Shown.Replace("\n", " "));
        Assert.NotEqual("This rebuy is not possible.", LanguageManager.GetTranslation("REFUSED_REBUY"));
    }

    [Fact]
    public void A_player_who_sits_at_several_tables_reads_at_which_they_were_away()
    {
        ErrorManager.Instance.OnSmartfoxErrorReceived(new ErrorMessageObject { MessageCode = 805, MessageKey = "kicked_for_inactive" }, "Copse Corner");
        Wait(0.5f);
        Assert.Contains("at Copse Corner", ((Label)Stage.Root.Find("Message")!).Shown.Replace("\n", " "), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("", "This table moves to the pier.", "You've lost your seat", "This table moves to the pier.", "SEAT_IS_FREE")]
    [InlineData("REFUSED_REBUY", "No rebuy.", "You've lost your seat", "You can't rebuy right now.", "SEAT_IS_FREE")]
    [InlineData("kicked_for_inactive", "You were away.", "You were away", "You didn't play at Copse Corner for a while", "AWAY_TOO_LONG")]
    [InlineData("unknown", "", "You were away", "You didn't play at Copse Corner for a while", "AWAY_TOO_LONG")]
    public void A_player_who_has_lost_their_seat_reads_the_servers_reason_unless_they_were_away(
        string key, string reason, string title, string message, string brief)
    {
        _ = LanguageManager.Instance;
        var error = new ErrorMessageObject { MessageCode = 805, MessageKey = key, Message = reason };
        ErrorManager.Instance.OnSmartfoxErrorReceived(error, "Copse Corner");
        Wait(0.5f);
        Assert.Equal(title, ((Label)Stage.Root.Find("Title")!).Shown);
        Assert.StartsWith(message, ((Label)Stage.Root.Find("Message")!).Shown.Replace("\n", " "), StringComparison.Ordinal);
        Assert.Equal(brief, ErrorManager.BriefOf(error));
    }
}
