using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Cups;

public sealed class BlindStairsTests : StageTest
{
    [Theory]
    [InlineData(60, "The blinds rise every minute")]
    [InlineData(90, "The blinds rise every 01:30 minutes")]
    [InlineData(120, "The blinds rise every 2 minutes")]
    public void A_cup_says_how_often_its_blinds_rise(int seconds, string sentence)
    {
        LanguageManager.Instance.UpdateLanguage("English");
        ShowExhibit("SitNGoPopup");
        PopupManager.Instance.Show(new CupOffer(new Tournament { Uid = "cup", SaloonId = 2001, Template = new() { BlindRaiseAfterSeconds = seconds } }));
        Wait(0.6f);
        Assert.Contains(sentence, Stage.Root.Find<Label>().Select(static label => label.Shown));
    }
}
