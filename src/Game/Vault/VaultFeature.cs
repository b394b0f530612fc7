/*
 * Connects the vault to the rest of the game. Begin registers the ways to its popup: using a key
 * item and following an announcement. The other members are read by the game to get the vault's
 * buttons, error texts and gallery exhibits.
 */
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

/// <summary>The player's vault. Hands at cash and blackjack tables fill it with chips, and a key opens it.</summary>
public sealed class VaultFeature : Feature
{
    public override void Begin()
    {
        // The result is discarded, as only the access to the manager matters.
        _ = VaultManager.Instance;
        // The tag selects the action, and Fits then asks the manager whether this very item is the
        // vault's key. The task is already complete, so using the key doesn't wait for the popup
        // to close.
        ItemAction.Uses[ItemTags.VAULT_KEY] = new(Text.Key("USE"), static _ =>
        {
            PopupManager.Instance.Show<VaultPopup>();
            return Task.CompletedTask;
        })
        { Fits = static item => VaultManager.Instance.IsKey(item) };
        // The condition is a function because vault data may arrive only after this registration.
        Destinations.Add(Announcement.VAULT, static () => PopupManager.Instance.Show<VaultPopup>(), static () => VaultManager.Instance.VaultData is not null);
    }

    public override IEnumerable<BaseHUDButton> InLobby =>
        [new VaultHUDButton(152) { Place = HudPlace.Bank, Greeting = Text.Key("NEW_VAULT"), Scenery = ["scenes/bank", "vault/frame", "vault/door"] }];

    public override IEnumerable<BaseHUDButton> AtTables => [new VaultHUDButton(116, isAtTable: true) { Place = HudPlace.Bank }];

    /// <summary>
    /// Both ends are included, so three codes in a row get the same words: if REFUSED were 10, then
    /// 10, 11 and 12. Any other code gives null.
    /// </summary>
    public override ErrorBox? WordsFor(ErrorMessageObject error) =>
        error.MessageCode is >= BreakPiggyBank.REFUSED and <= BreakPiggyBank.REFUSED + 2 ? new("VAULT_FAILED_TITLE", "VAULT_FAILED_MESSAGE") : null;

    public override IReadOnlyList<Exhibit> Exhibits => VaultExhibits.All;
}
