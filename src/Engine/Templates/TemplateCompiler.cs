/*
 * Compiles one template's XML into a tree of recipes, from which TemplateInstance makes nodes.
 * Compile walks down from the outermost element: Element gathers settings and overrides, then Node
 * makes a recipe with its components, or Use enters another template with a new Scope, and Child
 * leads back to Element for what lies below. Work that needs the finished tree, such as
 * references, handlers and fields, waits in _afterwards until the walk is over. A mistake is added
 * to Faults and the walk goes on, so one pass can report many.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace FernWick.Engine;

/// <summary>Turns a template, with all templates that it uses, into a recipe.</summary>
sealed partial class TemplateCompiler(Func<string, List<TemplateFault>, TemplateFile?> find, ValueReader reader)
{
    /// <summary>The settings and components that the including template adds to a template's outermost element.</summary>
    readonly record struct Gift(List<Setting> Settings, List<(XElement Element, Scope Scope)> Parts)
    {
        public static Gift None => new([], []);
    }

    /// <summary>
    /// Steps that look up other nodes, run in the order in which they were queued. A step must not
    /// queue another: Compile goes through the list with foreach, which throws when the list grows.
    /// </summary>
    readonly List<Action> _afterwards = [];
    /// <summary>
    /// The number for the next recipe. Like _afterwards and Faults it isn't reset, so one compiler
    /// serves one call of Compile.
    /// </summary>
    int _count;
    bool _standsAlone;

    public List<TemplateFault> Faults { get; } = [];

    public Recipe? Compile(TemplateFile file)
    {
        // A template with parameters gets its handlers from the template that includes it.
        _standsAlone = file.Parameters is null;
        Recipe? top = Element(file.Element, new Scope(file.Path, null) { Parameters = file.Parameters ?? [] }, null, Gift.None);
        foreach (Action step in _afterwards) step();
        return top;
    }

    /// <summary>
    /// Null when the element's "if" leaves it out; no number is used up then. Child, not this
    /// method, adds the result to the parent's children.
    /// </summary>
    Recipe? Element(XElement element, Scope scope, Recipe? parent, Gift gift)
    {
        List<Setting> settings = SettingsOf(element, scope);
        // Overrides come before the test of "if", so an including template can leave out an inner
        // node with label.if="false".
        ApplyInner(element, scope, settings);
        if (IsLeftOut(settings)) return null;
        // FillSlot reads "slot" from the XML itself. It is dropped here so that Node doesn't take
        // it for a setting of the node.
        Take(settings, "slot");

        string kind = element.Name.LocalName;
        // <kit.Button> is short for using the template "Kit/Button".
        if (kind.StartsWith("kit.", StringComparison.Ordinal)) return Use("Kit/" + kind[4..], element, scope, parent, settings, gift);
        if (kind == "Use")
        {
            if (Take(settings, "template") is { } template) return Use(template.Text, element, scope, parent, settings, gift);
            Fault(scope.File, element, "<Use> needs template=\"Dialogs/…\".", null);
            return Recipe(element, parent, settings);
        }
        return Node(element, scope, parent, settings, gift);
    }

    /// <summary>Applies the including templates' overrides for the node of that name. The outermost template wins.</summary>
    static void ApplyInner(XElement element, Scope scope, List<Setting> settings)
    {
        // Goes from the inside out, and Put replaces what is there, so the value applied last,
        // from the outermost scope, stays.
        for (Scope? around = scope; around is not null; around = around.Outer)
        {
            // The outermost element gets its user's settings through the gift, not by name.
            if (around.Top == element) continue;
            // Looked up again for each scope, because an override applied a step earlier may have
            // changed the name.
            string name = NameOf(element, settings);
            // UsedInner accepts an override once, so the first node of that name gets it; in a
            // repetition that is the first turn. Use reports those that no node took.
            foreach ((string node, Setting inner) in around.Inner)
                if (node == name && around.UsedInner.Add(inner)) Put(settings, inner);
        }
    }

    Recipe Node(XElement element, Scope scope, Recipe? parent, List<Setting> settings, Gift gift)
    {
        // Put after the template's own settings, so the including template's values win.
        foreach (Setting given in gift.Settings) Put(settings, given);
        Recipe recipe = Recipe(element, parent, settings);
        var written = new List<(Recipe.Part Part, List<Setting> Settings)>();
        if (element.Name.LocalName != "Node" && PartOf(element, element.Name.LocalName, scope, recipe) is { } main) written.Add((main, []));

        // Each part keeps the scope in which it was written, because its parameters are looked up
        // there. The order counts too: OwnerOf gives a setting to the first component that fits,
        // the template's own before those from the gift.
        List<(XElement Element, Scope Scope)> parts = [.. element.Elements().Select(e => (e, scope)), .. gift.Parts];
        foreach ((XElement with, Scope from) in parts)
        {
            if (!with.Name.LocalName.StartsWith("with.", StringComparison.Ordinal)) continue;
            List<Setting> own = SettingsOf(with, from);
            if (!IsLeftOut(own) && PartOf(with, with.Name.LocalName[5..], from, recipe) is { } part) written.Add((part, own));
        }

        // When a component is unknown, its settings aren't reported as further faults.
        bool isComplete = recipe.Fault is null;
        var layout = new LayoutReader(recipe, reader);
        foreach (Setting setting in settings)
        {
            // "size" goes to a component that has such a member, as Particles does, and not to the node.
            bool isOwn = setting.Name == "size" && written.Exists(p => Member.Find(p.Part.Type, setting.Name) is not null);
            if (LayoutReader.Knows(setting.Name) && !isOwn) Try(recipe, setting, () => layout.Read(setting));
            else if (OwnerOf(setting, written) is { } owner) owner.Add(setting);
            else if (isComplete) Fault(setting.File, setting.Line, Unknown(setting, recipe), recipe);
        }
        foreach ((Recipe.Part part, List<Setting> own) in written) Set(part, own, recipe);
        SetGroups(parts, recipe);
        layout.Finish();

        foreach (XElement child in element.Elements()) Child(child, scope, recipe);
        // The children have taken their numbers by now, so Number up to, but not including, End
        // covers this whole subtree. TemplateInstance sizes and indexes its array by that range.
        recipe.End = _count;
        // Queued after the steps of the children. When it runs, the content that Use adds below
        // this node is in the tree as well.
        foreach (Recipe.Part part in recipe.Parts) _afterwards.Add(() => FillFields(part, recipe, element, scope.File));
        return recipe;
    }

    /// <summary>
    /// The settings of the first component that has such a member. On a picture with a button, "enabled" goes to the button.
    /// </summary>
    static List<Setting>? OwnerOf(Setting setting, List<(Recipe.Part Part, List<Setting> Settings)> parts)
    {
        // A picture passes "enabled" on only if there are other components; alone, it takes the
        // setting itself.
        int owner = parts.FindIndex(p => Member.Find(p.Part.Type, setting.Name) is { } member
            && (member.Name != nameof(Component.Enabled) || parts.Count == 1 || !p.Part.Type.IsSubclassOf(typeof(Graphic))));
        return owner < 0 ? null : parts[owner].Settings;
    }

    void Child(XElement child, Scope scope, Recipe parent)
    {
        string kind = child.Name.LocalName;
        // Node has already handled these as components and groups.
        if (kind.StartsWith("with.", StringComparison.Ordinal) || kind.StartsWith("set.", StringComparison.Ordinal)) return;
        if (kind == "Slot")
        {
            FillSlot(child, scope, parent);
            return;
        }
        if (child.Attribute("repeat") is not { } repeat)
        {
            if (Element(child, scope, parent, Gift.None) is { } made) parent.Children.Add(made);
            return;
        }

        // Filled in with the surrounding scope, so {n} means the turn of an outer repetition here.
        // When the text is no number, times is 0 and no element is made.
        if (!int.TryParse(Substitute(repeat.Value, scope, child), out int times))
            Fault(scope.File, child, $"repeat=\"{repeat.Value}\" is no whole number.", parent);
        for (int n = 1; n <= times; n++)
        {
            // With repeat="3" the element is compiled three times, with {n} as 1, 2 and 3. IsPart
            // lets other parameters be found in the scope around.
            var turn = new Scope(scope.File, scope) { IsPart = true, Parameters = { ["n"] = n.ToString(CultureInfo.InvariantCulture) } };
            if (Element(child, turn, parent, Gift.None) is { } made) parent.Children.Add(made);
        }
    }

    /// <summary>Replaces the slot with the including template's elements; without any, with the slot's own children.</summary>
    void FillSlot(XElement slot, Scope scope, Recipe parent)
    {
        // A slot inside a repetition belongs to the template around it, as the scope of a turn
        // holds no content.
        Scope user = scope;
        while (user.IsPart) user = user.Outer!;
        // Set even if no content fits, since it tells Use not to put the content below the top
        // node.
        user.HasSlot = true;
        string? name = (string?)slot.Attribute("name");
        // A slot without a name takes the elements without a "slot" attribute, as both are null
        // then.
        List<XElement> content = user.Content.FindAll(e => (string?)e.Attribute("slot") == name);
        if (content.Count > 0) foreach (XElement child in content) Child(child, user.ContentScope!, parent);
        else foreach (XElement child in slot.Elements()) Child(child, scope, parent);
    }

    Recipe Use(string path, XElement element, Scope scope, Recipe? parent, List<Setting> settings, Gift gift)
    {
        foreach (Setting given in gift.Settings) Put(settings, given);
        // Looks for the same file among the templates being compiled around this one, which would
        // otherwise recurse without end. Content for a slot is compiled in its user's scope, so a
        // panel may hold another panel of the same template there.
        for (Scope? around = scope; around is not null; around = around.Outer)
            if (around.File == path + ".xml" && !around.IsPart)
            {
                Fault(scope.File, element, $"'{path}' uses itself.", null);
                return Recipe(element, parent, settings);
            }
        if (find(path, Faults) is not { } file)
        {
            Fault(scope.File, element, $"There is no template '{path}'.", null);
            Recipe missing = Recipe(element, parent, []);
            // The fault above was given no recipe, so the mark on the node shows just the path.
            missing.Fault = path;
            return missing;
        }

        // The parameters are copied because the TemplateFile is cached by the store: writing into
        // it would change the defaults for later uses.
        var used = new Scope(file.Path, scope)
        {
            Parameters = new(file.Parameters ?? []),
            Content = [.. element.Elements().Where(e => !IsPart(e))],
            ContentScope = scope,
            Top = file.Element,
        };
        var rest = new List<Setting>();
        foreach (Setting setting in settings)
        {
            // Splits at the first dot: "row.label.text" becomes node "row" with setting
            // "label.text", which is split again if that node uses a template itself. A parameter
            // of the full name goes first; what is neither goes to the outermost element.
            int dot = setting.Name.IndexOf('.');
            if (used.Parameters.ContainsKey(setting.Name)) used.Parameters[setting.Name] = setting.Text;
            else if (dot > 0) used.Inner.Add((setting.Name[..dot], setting with { Name = setting.Name[(dot + 1)..] }));
            else rest.Add(setting);
        }

        // Gifts from further out are passed on, for a template whose outermost element uses yet
        // another template.
        List<(XElement, Scope)> parts = [.. element.Elements().Where(IsPart).Select(e => (e, scope)), .. gift.Parts];
        // If the template's outermost element is left out by its own "if", an empty recipe takes
        // its place, so the result is not null.
        Recipe recipe = Element(file.Element, used, parent, new(rest, parts)) ?? Recipe(element, parent, rest);
        // Must come after Element, which marks the overrides as used.
        foreach ((string node, Setting inner) in used.Inner)
            if (!used.UsedInner.Contains(inner)) Fault(inner.File, inner.Line, $"{path} has no node '{node}'.", recipe);
        if (!used.HasSlot)
            foreach (XElement child in used.Content) Child(child, scope, recipe);
        // Node set End before this content was added, so it is moved on to include it.
        recipe.End = _count;
        return recipe;
    }

    static bool IsPart(XElement element) => element.Name.LocalName is var name
        && (name.StartsWith("with.", StringComparison.Ordinal) || name.StartsWith("set.", StringComparison.Ordinal));

    Recipe Recipe(XElement element, Recipe? parent, List<Setting> settings)
    {
        // The number is taken before the initializer runs, so a recipe without children has End =
        // Number + 1. Parents are made before their children, which keeps the numbers of a subtree
        // together.
        return new Recipe(NameOf(element, settings), _count++, parent) { End = _count };
    }

    /// <summary>
    /// Find gives a default Setting with a null Text when there is no "name"; null and empty both
    /// fall back to the element's name.
    /// </summary>
    static string NameOf(XElement element, List<Setting> settings) =>
        settings.Find(s => s.Name == "name").Text is { Length: > 0 } name ? name : element.Name.LocalName;

    Recipe.Part? PartOf(XElement element, string name, Scope scope, Recipe recipe)
    {
        IReadOnlyList<Type> types = ComponentTypes.Find(name);
        if (types.Count == 1)
        {
            var part = new Recipe.Part(types[0]);
            recipe.Parts.Add(part);
            return part;
        }
        Fault(scope.File, element, types.Count == 0
            ? $"There is no component '{name}'.{Nearest(name, ComponentTypes.Names)}"
            : $"'{name}' can be {string.Join(" or ", types.Select(t => t.FullName))}: write more of the one you mean.", recipe);
        return null;
    }

    void Set(Recipe.Part part, List<Setting> settings, Recipe recipe)
    {
        foreach (Setting setting in settings)
        {
            if (Member.Find(part.Type, setting.Name) is not { } member) Fault(setting.File, setting.Line, Unknown(setting, recipe), recipe);
            else if (member.IsHandler) _afterwards.Add(() => SetHandler(part, member, setting, recipe));
            else if (setting.Text.StartsWith('#') && ValueReader.IsReference(member.Type)) SetReference(part, member, setting, recipe);
            else if (reader.Read(member, setting.Text, out Value? value) is { } fault) Fault(setting.File, setting.Line, fault, recipe);
            else part.Settings.Add((member, value!));
        }
    }

    void SetReference(Recipe.Part part, Member member, Setting setting, Recipe recipe)
    {
        // The placeholder keeps the setting's position in the order. The index stays valid because
        // settings are only appended or replaced in place. If the reference isn't found, null
        // remains.
        int place = part.Settings.Count;
        part.Settings.Add((member, new Constant(null)));
        _afterwards.Add(() =>
        {
            string? fault = References.Resolve(member.Type, setting.Text, recipe, out Value? value);
            if (fault is null) part.Settings[place] = (member, value!);
            else Fault(setting.File, setting.Line, $"{setting.Name}=\"{setting.Text}\": {fault}", recipe);
        });
    }

    void SetHandler(Recipe.Part part, Member member, Setting setting, Recipe recipe)
    {
        // An empty text means no handler, and is no fault.
        if (setting.Text.Length == 0) return;
        string? fault = References.Handler(member.Type, setting.Text, recipe, reader, out Value? value);
        if (fault is null) part.Settings.Add((member, value!));
        else if (_standsAlone) Fault(setting.File, setting.Line, $"{setting.Name}=\"{setting.Text}\": {fault}", recipe);
    }

    /// <summary>Compiles the elements named set.MEMBER: each makes a plain object, or one item of a list.</summary>
    void SetGroups(List<(XElement Element, Scope Scope)> parts, Recipe recipe)
    {
        // Elements of the same name belong together: two <set.items> make one list of two items,
        // in the order written.
        foreach (var same in parts.Where(p => p.Element.Name.LocalName.StartsWith("set.", StringComparison.Ordinal))
            .GroupBy(p => p.Element.Name.LocalName[4..]))
        {
            (XElement first, Scope scope) = same.First();
            Recipe.Part? part = recipe.Parts.Find(p => Member.Find(p.Type, same.Key) is not null);
            if (part is null)
            {
                Fault(scope.File, first, $"Nothing on '{recipe.Name}' has a setting '{same.Key}'.", recipe);
                continue;
            }
            Member member = Member.Find(part.Type, same.Key)!;
            Type item = ListValue.ItemOf(member.Type) ?? member.Type;
            int place = part.Settings.Count;
            part.Settings.Add((member, new Constant(null)));
            _afterwards.Add(() =>
            {
                // Read only now, because the settings of a group may refer to nodes as well.
                var groups = same.Select(s => (Value)GroupOf(item, SettingsOf(s.Element, s.Scope), recipe)).ToArray();
                part.Settings[place] = (member, item == member.Type ? groups[0] : new ListValue(member.Type, groups));
            });
        }
    }

    Group GroupOf(Type type, List<Setting> settings, Recipe recipe)
    {
        var members = new List<(Member, Value)>();
        foreach (Setting setting in settings)
        {
            Value? value = null;
            string? fault = Member.Find(type, setting.Name) is not { } member
                ? $"{type.Name} has no '{setting.Name}'.{Nearest(setting.Name, Member.Of(type).Keys)}"
                : setting.Text.StartsWith('#') && ValueReader.IsReference(member.Type)
                ? References.Resolve(member.Type, setting.Text, recipe, out value)
                : reader.Read(member, setting.Text, out value);
            if (fault is null) members.Add((Member.Find(type, setting.Name)!, value!));
            else Fault(setting.File, setting.Line, fault, recipe);
        }
        return new Group(type, [.. members]);
    }

    /// <summary>The game's components get their fields from the nodes of the same name below them.</summary>
    void FillFields(Recipe.Part part, Recipe recipe, XElement element, string file)
    {
        // Components from the engine's own assembly are not filled; the same holds below for
        // fields that a game component inherits from them.
        if (part.Type.Assembly == typeof(Component).Assembly) return;
        var missing = new List<Member>();
        foreach (Member member in Member.Of(part.Type).Values)
        {
            // A value written in the template goes before a search by name.
            if (!member.IsField || member.IsHandler || member.Owner.Assembly == typeof(Component).Assembly || part.Sets(member)) continue;
            if (References.Field(member, recipe) is not { } value)
            {
                missing.Add(member);
                continue;
            }
            part.Settings.Add((member, value));
            // A group can have unfilled fields of its own, at any depth, and they are checked like
            // those of the component.
            foreach (Group group in GroupsIn(value)) RequireFields(group.Type, group.Missing, recipe, element, file);
        }
        RequireFields(part.Type, missing, recipe, element, file);
    }

    /// <summary>
    /// Yields a group before the groups within its settings, and looks through lists; other values
    /// hold none.
    /// </summary>
    static IEnumerable<Group> GroupsIn(Value value) => value switch
    {
        Group group => [group, .. group.Settings.SelectMany(setting => GroupsIn(setting.Value))],
        ListValue list => list.Items.SelectMany(GroupsIn),
        _ => [],
    };

    /// <summary>A field that found no node is a fault, unless it may be null or has an initial value.</summary>
    void RequireFields(Type type, IEnumerable<Member> missing, Recipe recipe, XElement element, string file)
    {
        // A template with parameters may get the missing nodes from its user, so it is checked
        // where it is included.
        if (!_standsAlone) return;
        // Made only when a field has to be checked, and then shared by the rest. This runs the
        // type's parameterless constructor during compilation, to see which fields it leaves null.
        object? sample = null;
        foreach (Member member in missing)
            if (References.CanFill(member.Type) && member.IsNeeded
                && member.Get(sample ??= Activator.CreateInstance(type, nonPublic: true)!) is null)
                Fault(file, element,
                    $"{type.Name}.{member.Name} needs a node '{member.Name}' with {References.Describe(member.Type)} "
                    + $"below '{recipe.Name}'.", null);
    }

    // ---- settings

    List<Setting> SettingsOf(XElement element, Scope scope)
    {
        var settings = new List<Setting>();
        // Child deals with "repeat". The file and line stay with the setting, so a fault found in
        // another template still points to where it was written.
        foreach (XAttribute attribute in element.Attributes())
            if (attribute.Name.LocalName != "repeat")
                settings.Add(new(attribute.Name.LocalName, Substitute(attribute.Value, scope, attribute),
                    scope.File, TemplateFile.LineOf(attribute)));
        return settings;
    }

    /// <summary>Puts in the parameters: {title}. Numbers in braces are left to those who format the text.</summary>
    string Substitute(string text, Scope scope, XObject place) => !text.Contains('{') ? text : Braces().Replace(text, match =>
    {
        if (scope.Parameter(match.Groups[1].Value) is { } value) return value;
        // The parameter is replaced with nothing and compiling goes on. A text like "{0} of {max}"
        // with max="5" becomes "{0} of 5".
        Fault(scope.File, place, $"There is no parameter '{match.Groups[1].Value}'.", null);
        return "";
    });

    [GeneratedRegex(@"\{([A-Za-z]\w*)\}")]
    private static partial Regex Braces();

    /// <summary>
    /// Removes "if" in any case, so that it isn't taken for a setting later. With if="{icon}" an
    /// element vanishes when the parameter icon is empty. The comparison is exact: "False" keeps
    /// the element.
    /// </summary>
    static bool IsLeftOut(List<Setting> settings) => Take(settings, "if") is { Text: "" or "false" or "0" };

    static Setting? Take(List<Setting> settings, string name)
    {
        int place = settings.FindIndex(s => s.Name == name);
        if (place < 0) return null;
        Setting setting = settings[place];
        settings.RemoveAt(place);
        return setting;
    }

    /// <summary>
    /// Keeps one setting per name. The new one goes to the end, so it is also applied after the
    /// others.
    /// </summary>
    static void Put(List<Setting> settings, Setting setting)
    {
        Take(settings, setting.Name);
        settings.Add(setting);
    }

    // ---- faults

    void Try(Recipe recipe, Setting setting, Func<string?> read)
    {
        if (read() is { } fault) Fault(setting.File, setting.Line, fault, recipe);
    }

    void Fault(string file, XObject place, string text, Recipe? recipe) => Fault(file, TemplateFile.LineOf(place), text, recipe);

    void Fault(string file, int line, string text, Recipe? recipe)
    {
        Faults.Add(new(file, line, text));
        // A recipe keeps its first fault, which TemplateInstance puts on the node as a mark; the
        // list has them all.
        if (recipe is not null) recipe.Fault ??= text;
    }

    static string Unknown(Setting setting, Recipe recipe)
    {
        IEnumerable<string> known = recipe.Parts.SelectMany(p => Member.Of(p.Type).Keys).Concat(LayoutReader.Names);
        string owner = recipe.Parts.Count == 0 ? "A node" : string.Join(" + ", recipe.Parts.Select(p => p.Type.Name));
        // The first letter is made small, as settings are written in templates.
        return $"{owner} has no setting '{setting.Name}'.{Nearest(setting.Name, known.Select(k => char.ToLowerInvariant(k[0]) + k[1..]))}";
    }

    /// <summary>A "did you mean" suggestion for a misspelt name.</summary>
    static string Nearest(string name, IEnumerable<string> known)
    {
        string? best = known.MinBy(k => Distance(k.ToLowerInvariant(), name.ToLowerInvariant()));
        // Longer names may differ more: "colr" allows 1 + 4 / 3 = 2 edits, so "color", one edit
        // away, is suggested.
        if (best is null || Distance(best.ToLowerInvariant(), name.ToLowerInvariant()) > 1 + name.Length / 3) return "";
        return $" Did you mean '{best}'?";
    }

    /// <summary>
    /// The number of letters to insert, delete or replace to turn a into b, with one row of the
    /// table kept. Before row[j] is overwritten, corner holds the value up and to the left. For
    /// "ab" and "b" the row goes from 0 1 to 1 1 to 2 1, so the result is 1.
    /// </summary>
    static int Distance(string a, string b)
    {
        int[] row = [.. Enumerable.Range(0, b.Length + 1)];
        for (int i = 1; i <= a.Length; i++)
        {
            int corner = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                int cost = corner + (a[i - 1] == b[j - 1] ? 0 : 1);
                corner = row[j];
                row[j] = Math.Min(cost, Math.Min(row[j], row[j - 1]) + 1);
            }
        }
        return row[^1];
    }
}
