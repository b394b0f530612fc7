using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class ErrorManagerTests : StageTest
{
    [Theory]
    [InlineData(805, "sorry_game_table_is_full", "The table is full", "Somebody was quicker. Please choose another table.")]
    [InlineData(805, "kicked_for_inactive", "You were away", "You didn't play for a while, so your seat went to somebody else. Your chips are back in your purse.")]
    [InlineData(108, "client_too_old", "A new Quillfern", "There is a newer version of the game. Please get it to play on.")]
    [InlineData(777, "", "Error 777", "<b>No</b> {0}")]
    public void A_refusal_is_put_into_words(int code, string key, string title, string message)
    {
        _ = ErrorManager.Instance;
        ExternalCommunicationEvents.OnErrorReceived.Raise(new ErrorMessageObject { MessageCode = code, MessageKey = key, Message = "<b>No</b> {0}" });
        Wait(0.5f);
        Assert.Equal(title, ((Label)Stage.Root.Find("Title")!).Shown);
        Assert.Equal(message, ((Label)Stage.Root.Find("Message")!).Shown.Replace("\n", " "));
    }
}
