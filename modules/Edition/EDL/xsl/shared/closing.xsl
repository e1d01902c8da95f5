<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!-- "Je soussigné(e) devoir…", where the company asks for it. A total below zero has no words, and no sentence. -->
  <xsl:template name="debt">
    <xsl:param name="words"/>
    <xsl:param name="ground"/>
    <xsl:if test="$edition/displayManuscriptAmount = 'true' and string($words)">
      <p class="debt">
        <xsl:text>Je soussigné(e) devoir la somme de </xsl:text>
        <xsl:apply-templates select="$words"/>
        <xsl:value-of select="concat(' ', $ground)"/>
      </p>
    </xsl:if>
  </xsl:template>

  <!--
    The last table goes to the page that is signed: a sheet of signatures alone could be put behind any findings.
    The first, or an only one, begins under the document's title, which would else be alone on its sheet. Where an only
    one leaves the signatures no room there, it is given with its `rows`: the last of them goes with the signatures.
  -->
  <xsl:template name="tables">
    <xsl:param name="of"/>
    <xsl:param name="rows" select="/.."/>
    <xsl:param name="ending"/>
    <xsl:if test="$of">
      <div class="first">
        <xsl:apply-templates select="$of[not($rows)][1]" mode="table"/>
        <xsl:apply-templates select="$of[$rows]" mode="table">
          <xsl:with-param name="rows" select="$rows[position() != last()]"/>
        </xsl:apply-templates>
      </div>
    </xsl:if>
    <xsl:apply-templates select="$of[position() != 1 and position() != last()]" mode="table"/>
    <div class="block">
      <xsl:apply-templates select="$of[position() != 1 and position() = last()]" mode="table"/>
      <xsl:apply-templates select="$of[$rows]" mode="table">
        <xsl:with-param name="rows" select="$rows[last()]"/>
      </xsl:apply-templates>
      <xsl:copy-of select="$ending"/>
    </div>
  </xsl:template>

  <!-- Who signs, side by side. -->
  <xsl:template name="signatories">
    <div class="side">
      <xsl:choose>
        <xsl:when test="concat($record/tenantRepresentativeFirstName, $record/tenantRepresentativeLastName)">
          <p>Le représentant :</p>
          <p class="strong"><xsl:call-template name="representative-name"/></p>
        </xsl:when>
        <xsl:otherwise>
          <p>Le locataire :</p>
          <p class="strong"><xsl:call-template name="tenant-name"/></p>
        </xsl:otherwise>
      </xsl:choose>
    </div>
    <xsl:call-template name="inspector"/>
    <div class="clear"/>
  </xsl:template>

  <xsl:template name="representative-name">
    <xsl:call-template name="words">
      <xsl:with-param name="first" select="$record/tenantRepresentativeFirstName"/>
      <xsl:with-param name="second" select="$record/tenantRepresentativeLastName"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="inspector">
    <div class="side">
      <p>Le représentant <xsl:apply-templates select="$edition/company/libelle"/></p>
      <p class="strong">
        <xsl:call-template name="words">
          <xsl:with-param name="first" select="$edition/coworker/firstname"/>
          <xsl:with-param name="second" select="$edition/coworker/lastname"/>
        </xsl:call-template>
      </p>
    </div>
  </xsl:template>

  <xsl:template name="signatures">
    <div class="side signature">
      <xsl:choose>
        <xsl:when test="$edition/signatures/refused = 'true'">
          <p class="strong refusal">REFUS DU LOCATAIRE</p>
        </xsl:when>
        <xsl:when test="string($edition/signatures/tenant)">
          <img src="{$edition/signatures/tenant}" alt="la signature du locataire" width="200" height="200"/>
        </xsl:when>
      </xsl:choose>
    </div>
    <div class="side signature">
      <xsl:if test="string($edition/signatures/coworker)">
        <img src="{$edition/signatures/coworker}" alt="la signature du représentant" width="200" height="200"/>
      </xsl:if>
    </div>
    <div class="clear"/>
  </xsl:template>
</xsl:stylesheet>
